/*
 * Shows the current milestone, counts its bar up from zero and offers the claim once a finished
 * milestone has been counted. Populate reads the milestone and starts the count, OnFrame advances
 * it frame by frame, and EndAnimation settles it and opens the claim. CompleteMilestone pays the
 * rewards, moves the handler on and calls Populate again for what comes next. What was drawn for a
 * random reward is kept in stored properties, so that the reveal, the flight to the purse and the
 * payment agree on it until the claim clears them.
 */
#include "game/progression/milestones/MilestonesWindow.h"

#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/kit/ProgressBar.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/progression/goals/GoalWindow.h"
#include "game/progression/goals/RewardLook.h"
#include "game/progression/goals/UISparks.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "game/ui/motion/IconFlights.h"

#include <cmath>

namespace Milestones {

using namespace engine;
using namespace Lotmark;
using Nembrio::Log;
using Nembrio::Localization::PlayersCulture;

DESCRIBE(MilestonesWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(mainCounter).FIELD(leftCounter).FIELD(rightCounter);
    c.FIELD(missionMessage).FIELD(progressCounterBack).FIELD(progressCounterFront).FIELD(progressBar);
    c.FIELD(rewardsContainer).FIELD(rewards).FIELD(medal).FIELD(claimButton).FIELD(closeButton);
    c.FIELD(dustEffect).FIELD(completedEffect).FIELD(progressAnimationSpeed);
    c.FIELD(progressAnimationSpeedDelta).FIELD(iconLayoutForCurrency).FIELD(iconLayoutForRandomParts);
    c.FIELD(tutorialToPlay).FIELD(flights).FIELD(purse).FIELD(progresSoundKey);
    c.FIELD(milestoneCompletedSoundKey).METHOD(CompleteMilestone);
}

namespace {

constexpr std::size_t mostMilestoneRewards = 3;
constexpr const char* notDrawn = "empty";

// The part that was drawn for this reward of the current milestone.
Ref<Nembrio::SmartProperty<std::string>> GeneratedFromRandom(std::size_t reward) {
    // The key holds the slot and not the milestone: reward 1 is kept under "MilestoneGen1"
    // whichever milestone is current. GrantRewards must therefore clear it, or the next milestone
    // would inherit the old part.
    return Core::Data()->GetProperty<std::string>("MilestoneGen" + std::to_string(reward), notDrawn,
                                                  Core::Data()->DefaultLocalContainerKey());
}

// A random part is drawn at the first asking, and then stays the same until the claim.
std::string CurrencyOfReward(const BaseMilestone& milestone, std::size_t index) {
    const GenericItem& reward = *milestone.rewards[index];
    if (reward.type == ItemType::Currency) return reward.currency;
    Ref<Nembrio::SmartProperty<std::string>> drawn = GeneratedFromRandom(index);
    if (drawn->Value() == notDrawn) {
        // The draw works on a new item made from the reward, not on the milestone's own one.
        drawn->SetValue(Make<GenericItem>(reward)->TryGenerateCurrency(true));
        // Saved at once, so that leaving the game before the claim does not lead to another draw.
        Core::Data()->SaveAllImmediately();
    }
    return drawn->Value();
}

} // namespace

void MilestonesWindow::Initialize() {
    ModalWindow::Initialize();
    MilestonesHandler::InitMilestones();
    // StopAnimations uses this source without a check, so it must be there before the first
    // Populate.
    progressAudio = Core::Audio()->GetAudioSource(progresSoundKey, Object().CreateChild("progressAudio"));
    completedAudio =
        Core::Audio()->GetAudioSource(milestoneCompletedSoundKey, Object().CreateChild("completedAudio"));
}

void MilestonesWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    Populate();
    GoalWindow::SlideIn(*this);
    dustEffect->Play();
}

void MilestonesWindow::OnWillHide() {
    ModalWindow::OnWillHide();
    StopAnimations();
    // After the last milestone there is none to put off, hence the null check.
    if (milestone && milestone->RequestClaim()) milestone->PutOff();
}

void MilestonesWindow::OnHidden() {
    ModalWindow::OnHidden();
    dustEffect->Stop();
}

void MilestonesWindow::StopAnimations() {
    // Cleared first, since OnFrame would otherwise go on and start the sound again.
    animationInProgress = false;
    progressAudio->Stop();
    completedEffect->Stop();
    for (const Handle<SceneObject>& slot : rewards) {
        Handle<Nembrio::Effects::Effect> effect = slot->Child("Icon")->Get<Nembrio::Effects::Effect>();
        if (!effect->IsPlaying()) continue;
        effect->Stop();
        effect->ResetEffect();
    }
}

void MilestonesWindow::Populate() {
    // Read before the rest, because ShowLevels and the steps below go by this field.
    milestone = MilestonesHandler::CurrentMilestone();
    StopAnimations();
    ShowLevels();
    // Stays off until EndAnimation finds the milestone finished, so the keys point at closeButton
    // meanwhile.
    claimButton->Object().SetActive(false);
    GoalWindow::PointKeysAt(*this, closeButton);
    progressBar->Object().SetActive(milestone != nullptr);
    rewardsContainer->SetActive(milestone != nullptr);
    if (!milestone) return missionMessage->SetText("milestones.allCompleted");

    milestone->ShowDescriptionIn(*missionMessage);
    ShowRewards();
    ShowMedal();
    progress = milestone->ShownProgress();
    progressBar->SetValue(0);
    ShowCount(0);
    // OnFrame raises the speed as it goes, so each count has to start from the configured one.
    animationSpeed = progressAnimationSpeed;
    animationInProgress = true;
}

// At level 4 the sides read "4" and "5". At level 0 the left one is blank, and without a milestone
// both are, while mainCounter still shows the level.
void MilestonesWindow::ShowLevels() {
    int level = MilestonesHandler::CurrentMilestoneID();
    mainCounter->SetContent(level);
    leftCounter->SetTextDirectly(milestone && level > 0 ? std::to_string(level) : "");
    rightCounter->SetTextDirectly(milestone ? std::to_string(level + 1) : "");
}

void MilestonesWindow::ShowRewards() {
    std::size_t count = milestone->rewards.size();
    // Too many rewards are not cut down to fit: none is shown. Four rewards fail even with five
    // slots, as the limit is the smaller of the slot count and 3. GrantRewards does not look at
    // the slots and pays them regardless.
    if (count > std::min(rewards.size(), mostMilestoneRewards)) {
        Log::ErrorFormat(
            "Milestone window: tried to populate window with rewards but there are only {0}slots!",
            rewards.size());
        count = 0;
    }
    // The active slots form an unbroken run from the front. RevealRewards and SendToPurse stop at
    // the first inactive one and use the slot's index for the reward too.
    for (std::size_t i = 0; i < rewards.size(); ++i) rewards[i]->SetActive(i < count);
    for (std::size_t i = 0; i < count; ++i) {
        const GenericItem& reward = *milestone->rewards[i];
        bool isRandom = reward.type != ItemType::Currency;
        // Asked for random rewards as well, so the part is drawn and saved here, although the icon
        // shows just the general picture until RevealRewards.
        std::string currency = CurrencyOfReward(*milestone, i);
        Handle<SceneObject> icon = rewards[i]->Child("Icon");
        RewardLook::Of(isRandom ? reward.RandomPartName() : currency).ShowIn(*icon->Get<Image>());
        float width = isRandom ? iconLayoutForRandomParts : iconLayoutForCurrency;
        icon->Get<LayoutElement>()->SetPreferredSize({width, width});
        rewards[i]->GetBelow<Nembrio::UI::Label>(true)->SetContent(reward.amount);
    }
}

void MilestonesWindow::ShowMedal() {
    auto owned = PlayerProfileManager::GetMedalProperty(MiscConfigNode::Config()->MilestoneMedalName);
    medal->SetActive(milestone->receiveMedal);
    // Without a medal property or a path the icon keeps the sprite it has.
    std::string picture = owned ? owned->GetMedalSpritePaths().medal : "";
    if (!picture.empty()) medal->Child("Icon")->Get<Image>()->SetSprite(resources.Load<Sprite>(picture));
}

void MilestonesWindow::ShowCount(float done) {
    // At most two decimals, and none for whole numbers: 2.5 of 10 gives "2.5/10" and 3 gives
    // "3/10", with the decimal sign of the player's culture.
    std::string text = Format(PlayersCulture(), "{0:0.##}/{1}", done, progress.all);
    progressCounterBack->SetTextDirectly(text);
    progressCounterFront->SetTextDirectly(text);
}

void MilestonesWindow::OnFrame() {
    if (!animationInProgress) return;
    float target = progress.Share();
    // This also catches a target of zero on the first frame, so the division by target below is
    // never reached with it.
    if (target - progressBar->Value() < 0.01f) return EndAnimation();
    if (!progressAudio->IsPlaying()) progressAudio->Play();
    // With the defaults the bar starts at 2 lengths per second and has reached 2.1 after one
    // second.
    animationSpeed += progressAnimationSpeedDelta * FrameTime();
    progressBar->SetValue(std::min(target, progressBar->Value() + animationSpeed * FrameTime()));
    // The count keeps pace with the bar: with a target of 0.5 and 30 done, a bar at 0.25 shows 15.
    float count = progressBar->Value() / target * progress.done;
    // A whole goal counts in whole steps; a fractional one shows its decimals on the way.
    ShowCount(progress.done == std::floor(progress.done) ? std::floor(count) : count);
}

void MilestonesWindow::EndAnimation() {
    animationInProgress = false;
    progressAudio->Stop();
    // The count stops up to 0.01 short of the target, so the exact values are set here.
    progressBar->SetValue(progress.Share());
    ShowCount(progress.done);
    if (!milestone->Finished()) return;
    completedAudio->Play();
    completedEffect->Play();
    // Runs one ahead of the handler until the claim, when Populate reads the handler's number
    // again.
    mainCounter->SetContent(MilestonesHandler::CurrentMilestoneID() + 1);
    claimButton->Object().SetActive(true);
    GoalWindow::PointKeysAt(*this, claimButton);
    RevealRewards();
    if (!tutorialToPlay.empty()) GameplayCommands::StartTutorial(tutorialToPlay);
}

// Replaces the general picture of each random part with that of the part drawn in ShowRewards.
// Currencies are skipped, as their icons have been right from the start.
void MilestonesWindow::RevealRewards() {
    for (std::size_t i = 0; i < rewards.size() && rewards[i]->IsActiveSelf(); ++i) {
        if (milestone->rewards[i]->type == ItemType::Currency) continue;
        Handle<SceneObject> icon = rewards[i]->Child("Icon");
        RewardLook::Of(CurrencyOfReward(*milestone, i)).ShowIn(*icon->Get<Image>());
        icon->Get<Nembrio::Effects::Effect>()->Restart();
    }
}

void MilestonesWindow::CompleteMilestone() {
    // A claim during the count is ignored. This also stops a second press, since Populate has by
    // then begun the next count or found no milestone.
    if (!milestone || !milestone->Finished() || animationInProgress) return;
    // The order matters: the flights need the old icons and the drawn parts, GrantRewards clears
    // the draws, and Populate must come after the handler has moved on.
    SendToPurse();
    GrantRewards();
    MilestonesHandler::CompleteMilestone();
    GoalWindow::ConfirmClaim();
    Populate();
}

void MilestonesWindow::SendToPurse() {
    for (std::size_t i = 0; i < rewards.size() && rewards[i]->IsActiveSelf(); ++i) {
        Handle<SceneObject> counter = purse->FindBelow(CurrencyOfReward(*milestone, i) + "Counter");
        if (!counter) continue; // a part
        const RectTransform& goal = counter->Child("Icon")->Get<Image>()->Rect();
        // The goal is converted to the space of the flights' own transform, because the purse may
        // lie elsewhere in the layout.
        flights->Launch(*rewards[i]->Child("Icon")->Get<Image>(), goal.AreaIn(flights->Transform()).Centre());
    }
}

void MilestonesWindow::GrantRewards() {
    // Paid before the draws are cleared below, as CurrencyOfReward would otherwise draw a
    // different part.
    for (std::size_t i = 0; i < milestone->rewards.size(); ++i)
        Core::Store()->AddCurrency(CurrencyOfReward(*milestone, i), milestone->rewards[i]->amount);
    if (milestone->receiveMedal)
        PlayerProfileManager::RewardMedal(MiscConfigNode::Config()->MilestoneMedalName);
    // Clears at least three slots, even for a milestone with one reward, and more if it has more,
    // so no old draw is left for the next.
    for (std::size_t i = 0; i < std::max(milestone->rewards.size(), mostMilestoneRewards); ++i)
        GeneratedFromRandom(i)->SetValue(notDrawn);
}

} // namespace Milestones
