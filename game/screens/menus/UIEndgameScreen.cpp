/*
 * Collects what a mission pays while it runs, then turns its final state into banners, scores,
 * rewards and buttons. HandleLevelLoaded records how things stood before the run and subscribes to
 * whatever can pay; SetMissionData later fills the layout for that kind of mission from
 * missionInfo and acquiredRewards. It has to come before the window shows, because OnWillShow
 * picks the sound, the medals and the ways out by the mission and by the buttons that SetStatus
 * has switched on. The way out is locked at first and freed by OfferContinue, the callback of
 * Continue's slide-in effect. When the level unloads, the window is withdrawn or hidden with it.
 */
#include "game/screens/menus/UIEndgameScreen.h"

#include "engine/input/Input.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "framework/networking/Networking.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/Hierarchy.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/util/RemoteConfig.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/InterstitialAfterMission.h"
#include "game/flow/states/WindowPrompt.h"
#include "game/garage/ui/UICarPanel.h"
#include "game/missions/generation/SingleplayerMissionsGenerator.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/MissionMedals.h"
#include "game/missions/ui/ObjectiveLabels.h"
#include "game/missions/ui/UIMissionHeader.h"
#include "game/missions/ui/UIMultiVehicleCarPanel.h"
#include "game/missions/ui/UIRewardsPanel.h"
#include "game/multiplayer/emoticons/EmoticonService.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/missions/UIMissionLeaderboard.h"
#include "game/services/RateMe.h"
#include "game/ui/panels/SlideInEffect.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark {

using namespace engine;

using MissionFacts::Kind;
using Nembrio::Missions::RewardBase;
using Nembrio::Missions::RewardsComponent;
using Nembrio::Missions::Presets::CurrencyReward;

// Every public field of the class is listed here. The private state of a run, such as
// acquiredRewards and the subscriptions, is left out.
DESCRIBE(UIEndgameScreen) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(header).FIELD(objectiveElement);
    c.FIELD(succesImage).FIELD(failedImage).FIELD(failReason).FIELD(soloFailReasons).FIELD(onceMore);
    c.FIELD(successSound).FIELD(failureSound).FIELD(singleMissionPanelLeft);
    c.FIELD(generatedMissionPanelLeft).FIELD(multiMissionPanel).FIELD(multiVehiclePanel).FIELD(playerCar);
    c.FIELD(generatedPlayerCar).FIELD(scoreLabel).FIELD(progresScoreLabel).FIELD(careerMedal);
    c.FIELD(missionMedal).FIELD(progressSlider).FIELD(nextLevelUnlockedPanel).FIELD(beatGhostMessage);
    c.FIELD(trialUnlocked);
    c.FIELD(rewardPanel).FIELD(generatedRewardPanel).FIELD(multiVehicleRewardPanel).FIELD(multiRewardPanel);
    c.FIELD(multiplayerLeaderboard).FIELD(multiVehiclesPanels).FIELD(restartButton).FIELD(restartForVideo);
    c.FIELD(continueButton).FIELD(leaveButton).FIELD(continueButtonEffect).FIELD(videoPerInterval);
    c.METHOD(OnContinueButtonClick).METHOD(MultiplyRewards);
}

namespace {

// Seconds.
float DelayOfContinue(const LotmarkMission& mission) {
    // Failure is asked first, so a failed lesson also waits 3 seconds, while a lesson that is not
    // failed waits a quarter of one. Other runs take the remote value, with 5 handed over as its
    // default.
    if (mission.IsFailed()) return 3;
    if (Moment::IsLesson() || Core::Plugins()->Config().IsInReview()) return 0.25f;
    return RemoteConfig::GetParameter("CONTINUE_REWARD_DELAY", 5.f);
}

// Counts over all missions, so the number means something only beside an earlier one: with
// trialsBefore at 2 and 3 open after the run, SetStatus shows trialUnlocked.
int OpenTrials() {
    auto isOpen = [](const Ref<LotmarkMission>& each) { return each->IsTimeTrial() && each->IsUnlocked(); };
    return int(std::ranges::count_if(LevelsConfigHelper::GetAllMissions(), isOpen));
}

} // namespace

// During the run

void UIEndgameScreen::Initialize() {
    ModalWindow::Initialize();
    // What is kept in `following` lasts until Deinitialize, over many levels. What is in
    // `collecting` belongs to a single run and is made anew by HandleLevelLoaded.
    following.push_back(GameplayEvents::LevelLoaded.Add({this, &UIEndgameScreen::HandleLevelLoaded}));
    // This comes when the mission and its challenges have paid.
    following.push_back(LotmarkMission::MissionFinished.Add({this, [this](auto&) { collecting.clear(); }}));
    following.push_back(GameplayEvents::LevelWillUnload.Add({this, &UIEndgameScreen::GoWithLevel}));
}

void UIEndgameScreen::Deinitialize() {
    following.clear();
    collecting.clear();
    ModalWindow::Deinitialize();
}

// Both lists are emptied before the open world is sorted out, so a return to town also drops the
// rewards of the run before.
void UIEndgameScreen::HandleLevelLoaded() {
    acquiredRewards.clear();
    collecting.clear();
    if (Moment::isOpenWorld) return;
    // A mission need not have each kind of paying component, so an empty one is passed over.
    auto collect = [this](const Ref<Nembrio::Missions::RewardsComponentBase>& payer) {
        if (payer)
            collecting.push_back(
                payer->RewardAcquired.Add({this, &UIEndgameScreen::HandleMissionRewardAcquired}));
    };
    const LotmarkMission& mission = *LevelsConfigHelper::LoadedMission();
    // This and the count of trials must be taken before the run: winning it can change both
    // answers, and SetStatus needs the old ones. A generated mission is never a first win.
    isFirstWin = !mission.IsGenerated() && !mission.WasCompleted();
    trialsBefore = OpenTrials();
    collect(mission.GetFirstComponent<RewardsComponent>());
    collect(mission.GetFirstComponent<Nembrio::Missions::RewardsAfterFailComponent>());
    // Challenges pay through components of their own, so listening to the mission alone would miss
    // their rewards.
    for (const auto& challenge : MissionFacts::Challenges(mission)) collect(challenge->rewardsComponent);
}

// Also when it still waits for its turn, as behind the menu in which the player gives up.
void UIEndgameScreen::GoWithLevel() {
    ParentHierarchy()->CancelShowRequest(*this);
    // The request in the queue is cancelled above; this handles a window that is already up. One
    // that is hiding is not told to hide again.
    if (IsShownOrOnItsWay() && !IsHiding()) Hide();
}

// A joint mission that has hardly begun pays amounts of 0.
void UIEndgameScreen::HandleMissionRewardAcquired(Nembrio::Missions::IMission&, RewardBase& reward) {
    Ref<RewardBase> acquired(&reward);
    auto money = As<CurrencyReward>(acquired);
    // Leaving out empty amounts keeps acquiredRewards empty when nothing was really paid.
    // SetMissionData and OnWillShow both ask whether it is empty.
    if (money && money->rewardedCurrencyAmount == 0) return;
    // A reward that is reported twice is listed once.
    if (std::ranges::count(acquiredRewards, acquired) == 0) acquiredRewards.push_back(acquired);
}

// What it shows

void UIEndgameScreen::SetMissionData(Ref<LotmarkMission> mission) {
    // Without a mission passed in, the selected one is taken. If there is none either, the
    // window's contents stay as they were, and OnWillShow and OnShown stop right after their base
    // calls.
    missionInfo = mission ? mission : SelectedMissionController::Mission();
    if (!missionInfo) return;
    const Kind kind = MissionFacts::KindOf(*missionInfo);
    // Without its room nothing is known of the others, but he may have been paid.
    const bool hasLostRoom = missionInfo->HasLostRoom(), isTold = !hasLostRoom || !acquiredRewards.empty();
    // All four layouts are set on each call, on or off, so none is left over from an earlier
    // mission. If the room is lost and nothing was paid, both joint layouts stay off.
    singleMissionPanelLeft->SetActive(kind == Kind::Career);
    generatedMissionPanelLeft->SetActive(kind == Kind::Generated);
    multiMissionPanel->SetActive(kind == Kind::Multiplayer && isTold);
    multiVehiclePanel->SetActive(kind == Kind::MultiVehicle && isTold);
    multiVehiclesPanels->Object().SetActive(!hasLostRoom);
    header->SetHeader(*missionInfo);
    objectiveElement->SetObjective(*missionInfo);
    objectiveElement->Object().SetActive(kind != Kind::MultiVehicle); // it names the colours of the roles
    SetRewards();
    SetStatus();

    if (kind == Kind::MultiVehicle) {
        ShowRoles();
    } else if (kind == Kind::Multiplayer) {
        // The leaderboard is updated only while the room still exists; otherwise it is told to
        // show nobody. OnHidden removes its events later.
        hasLostRoom ? multiplayerLeaderboard->ShowNobody() : multiplayerLeaderboard->UpdateLeaderboard();
    } else {
        kind == Kind::Generated ? SetGeneratedScore() : SetScore();
        // Without information about the player's car, the panel is not updated.
        if (PlayersCar::Info())
            (kind == Kind::Generated ? generatedPlayerCar : playerCar)->UpdateCar(PlayersCar::Info()->id);
    }
}

// Who has given up reads who has won once somebody has.
void UIEndgameScreen::ShowRoles() {
    using Manager = MultiplayerMissionManager;
    // This method calls itself again through the event below, so an earlier wait is ended before a
    // new one may begin.
    awaitingWinner.End();
    multiVehiclesPanels->SetPlayers(Manager::Starters(), *missionInfo, true);
    if (multiVehiclesPanels->HasWinner()) return;
    awaitingWinner = Nembrio::Networking::PlayerPropertyChangedEvent.Add(
        {this, [this](const RoomPlayer&, const std::string& key, const Nembrio::Networking::Value& value) {
             // Someone's completion turning true draws the roles again; other keys, and a value
             // that is empty or false, are ignored. If there is still no winner after that, a new
             // wait starts.
             if (key == Manager::MissionCompletedProperty && value.Or(false)) ShowRoles();
         }});
}

// Needs missionInfo to be set. Career missions take the default branch. The panel for races comes
// back as its base type, which is why SetRewards uses multiRewardPanel directly to pass a place as
// well.
UISinglePlayerSummaryRewardPanel& UIEndgameScreen::PanelOfRewards() const {
    switch (MissionFacts::KindOf(*missionInfo)) {
    case Kind::MultiVehicle: return *multiVehicleRewardPanel;
    case Kind::Multiplayer: return *multiRewardPanel;
    case Kind::Generated: return *generatedRewardPanel;
    default: return *rewardPanel;
    }
}

// A quick job is won only with a medal.
bool UIEndgameScreen::IsSuccess() const {
    // A failed mission is no success, whatever its objectives say. A generated one needs
    // completion and at least one challenge with all objectives met: if it is completed but none
    // of its three challenges is met, this gives false.
    if (missionInfo->IsFailed()) return false;
    if (MissionFacts::KindOf(*missionInfo) != Kind::Generated) return missionInfo->AreObjectivesCompleted();
    return missionInfo->IsCompleted() &&
           std::ranges::any_of(MissionFacts::Challenges(*missionInfo), [](const auto& each) {
               return each->objectivesComponent->AreObjectivesCompleted();
           });
}

void UIEndgameScreen::SetRewards() {
    if (missionInfo->IsMultiplayer())
        PanelOfRewards().NameReasonForNothing(missionInfo->HasGivenUp() ? "joint.noPay"
                                                                        : "missions.nothingNew");
    // Only the race layout takes a place along with the rewards, so all other kinds are done here.
    if (MissionFacts::KindOf(*missionInfo) != Kind::Multiplayer)
        return PanelOfRewards().SetRewards(acquiredRewards);
    // Places count from 0, so the winner passes 0. A run that was not completed passes -1, which
    // stands for no place.
    multiRewardPanel->SetRewards(acquiredRewards, missionInfo->IsCompleted() ? missionInfo->position : -1,
                                 missionInfo->HasLostRoom() ? "missions.reward" : "missions.noRank");
}

void UIEndgameScreen::SetStatus() {
    bool isAlone = !missionInfo->IsMultiplayer(), isCompleted = missionInfo->IsCompleted();
    // Both banners are set, so that the one from an earlier result goes off. The headline is then
    // written into the label below the one that is on.
    succesImage->SetActive(IsSuccess());
    failedImage->SetActive(!IsSuccess());
    (IsSuccess() ? succesImage : failedImage)->GetBelow<Nembrio::UI::Label>(true)->SetText(Headline());
    if (isAlone) PanelOfRewards().ShowFinished(IsSuccess());
    SetFailReason();
    InviteToOneMore();
    beatGhostMessage->SetActive(isCompleted && missionInfo->IsTimeTrial());
    // A mission that had been completed before does not announce the next level again, even if it
    // opens one: isFirstWin was settled as the level loaded.
    nextLevelUnlockedPanel->SetActive(isCompleted && isFirstWin && MissionFacts::OpensNext(*missionInfo));
    trialUnlocked->SetActive(isCompleted && OpenTrials() > trialsBefore);
    // Restart and Leave appear together, and Continue only when they do not. WayBack and
    // OfferWaysOut rely on this to tell from the buttons which case it is.
    bool canRetry = isAlone && !isCompleted && missionInfo->CanBeStarted();
    restartButton->Object().SetActive(canRetry);
    leaveButton->Object().SetActive(canRetry);
    continueButton->Object().SetActive(!canRetry);
    // Decided apart from canRetry: this button depends on CheckAttempts being false, not on
    // CanBeStarted.
    restartForVideo->Object().SetActive(isAlone && !isCompleted && !missionInfo->CheckAttempts());
}

// To come in second, or to be caught, is no failure.
const char* UIEndgameScreen::Headline() const {
    constexpr std::array places = {"missions.won", "joint.second", "joint.third", "joint.fourth"};
    // The order matters: a lost room outranks all else, and a failed chase has its own words
    // before the general headline for a loss is reached. A player who gave up a chase falls
    // through to that general one.
    if (missionInfo->HasLostRoom()) return "room.lost";
    auto chase = MissionFacts::Chase(*missionInfo);
    if (chase && missionInfo->IsFailed() && !missionInfo->HasGivenUp())
        return chase->IsTarget() ? "joint.caught" : "joint.escaped";
    if (!IsSuccess()) return "missions.lost";
    bool isRace =
        MissionFacts::KindOf(*missionInfo) == Kind::Multiplayer || MissionFacts::RacesGhosts(*missionInfo);
    // The clamp keeps the index inside the four entries: position 1 reads "joint.second", and
    // position 5 becomes 3 and reads "joint.fourth". What is not a race takes entry 0 whatever its
    // position.
    return places[isRace ? std::clamp(missionInfo->position, 0, 3) : 0];
}

void UIEndgameScreen::InviteToOneMore() {
    // With two players the text is "joint.onceMore", with three or more "joint.onceMoreAll". If
    // only one is left, the line is hidden.
    const std::size_t company = Nembrio::Networking::players().size();
    onceMore->Object().SetActive(missionInfo->IsMultiplayer() && company > 1 && !missionInfo->HasLostRoom());
    onceMore->SetText(company > 2 ? "joint.onceMoreAll" : "joint.onceMore",
                      Emoticons::EmoticonService::KeyOfRace());
}

// The one that the end of the run has just named.
void UIEndgameScreen::SetFailReason() {
    const auto& camera = PlayersCar::Camera();
    // Without a camera the key stays empty, and an empty key hides the reason in all labels below.
    std::string key = camera ? camera->EndGameAnimation()->Reason() : "";
    if (missionInfo->HasLostRoom()) key = "room.lostText";
    const bool isTold = missionInfo->IsFailed() && !key.empty();
    // Chases have headlines that already tell how they ended, so the reason is not repeated
    // beneath. A lost room is the exception, for its headline gives no details.
    const bool isInHeadline = MissionFacts::Chase(*missionInfo) && !missionInfo->HasLostRoom();
    failReason->SetText(key);
    failReason->Object().SetActive(isTold && missionInfo->IsMultiplayer() && !isInHeadline);
    for (const Handle<Nembrio::UI::Label>& reason : soloFailReasons) {
        reason->SetText(key);
        reason->Object().SetActive(isTold);
    }
    // The medal's text and the reason for failing take turns: exactly one of them is on.
    missionMedal->trophyText->Object().SetActive(!isTold);
}

// A time limit goes before the mission's own target text. With neither, the label is emptied, or
// it would keep the score of an earlier mission.
void UIEndgameScreen::SetScore() {
    if (auto limit = MissionFacts::TimeLimit(*missionInfo))
        scoreLabel->SetTextDirectly(MissionFacts::ScoreLine(*limit, limit->GetScoreValue()));
    else if (!missionInfo->missionTargetToDisplay.empty())
        scoreLabel->SetText(missionInfo->missionTargetToDisplay);
    else
        scoreLabel->SetTextDirectly("");
    careerMedal->Object().SetActive(IsSuccess());
    careerMedal->SetProgress(*missionInfo);
}

// That of the best challenge won, or else of the first.
void UIEndgameScreen::SetGeneratedScore() {
    // The first challenge with a scoring objective is taken, and each later completed one replaces
    // it. With three challenges of which the first two are completed, the second one's score is
    // shown; the third does not replace it.
    Ref<IObjective> scoring;
    for (const auto& challenge : MissionFacts::Challenges(*missionInfo)) {
        auto own = LotmarkMission::GetIObjectiveFromObjectives(challenge->objectivesComponent->Objectives());
        if (own && (!scoring || challenge->IsCompleted())) scoring = own;
    }
    progresScoreLabel->SetTextDirectly(scoring ? scoring->GetScoreValue() : "");
    missionMedal->SetProgress(*missionInfo);
    progressSlider->SetProgress(*missionInfo);
}

// Showing and hiding

void UIEndgameScreen::OnWillShow() {
    ModalWindow::OnWillShow();
    if (!missionInfo) return;
    NoteFinishedMission();
    // The lock is taken in the name of this window, and OnHidden must release it with the same
    // `this`.
    GameplayCommands::LockPhysicsInMyCar(this);
    Core::Audio()->Play(IsSuccess() ? successSound : failureSound);
    PanelOfRewards().HandleShowingDoubleRewardsButton(acquiredRewards.empty());
    progressSlider->StartProgress();
    careerMedal->Land(IsSuccess());
    missionMedal->Land(IsSuccess());
    OfferWaysOut();
}

void UIEndgameScreen::NoteFinishedMission() {
    // A solo job is taken from the generator's list once its result shows, whether it was won or
    // lost.
    if (Ref<GeneratedMission> job = As<GeneratedMission>(missionInfo); job && !job->IsMultiplayer())
        SingleplayerMissionsGenerator::RemoveMission(job);
    // Only a completed career mission becomes the last finished one; a lost one leaves the earlier
    // entry in place.
    if (MissionFacts::KindOf(*missionInfo) == Kind::Career && missionInfo->IsCompleted())
        LevelsConfigHelper::SetLastFinishedSinglePlayerMissionIdentifier(missionInfo->Identifier());
}

// Until Continue is there, nothing but another try is selected: a key that is still being pressed from the
// drive must not start a video.
void UIEndgameScreen::OfferWaysOut() {
    Handle<Nembrio::UI::DefaultSelection> selection = Get<Nembrio::UI::DefaultSelection>();
    selection->first = restartButton->Object().IsActiveSelf() ? restartButton : continueButton;
    // With a Restart button the selection works at once. Otherwise it would fall on Continue, so
    // it stays off until OfferContinue.
    selection->SetEnabled(restartButton->Object().IsActiveSelf());
    WayBack().SetInteractable(false);
    for (const Handle<SlideInEffect>& effect : Object().GetAllBelow<SlideInEffect>(true)) {
        // Continue's own effect is left out here, because it first needs its waiting time and
        // carries the callback that unlocks the way out.
        if (effect != continueButtonEffect) effect->StartEffect();
    }
    // Set before the effect starts, which is to wait that long: 3 seconds after a failure, for
    // example.
    continueButtonEffect->waitingTime = DelayOfContinue(*missionInfo);
    continueButtonEffect->StartEffect({this, &UIEndgameScreen::OfferContinue});
}

// Decides by the button's state, not by the mission, so SetStatus must have run before.
Nembrio::UI::Button& UIEndgameScreen::WayBack() const {
    return leaveButton->Object().IsActiveSelf() ? *leaveButton : *continueButton;
}

void UIEndgameScreen::OfferContinue() {
    WayBack().SetInteractable(true);
    Get<Nembrio::UI::DefaultSelection>()->SetEnabled(true);
    // If another try is on offer, the selection stays with it, unless the player gave up. In all
    // other cases the way out is selected, but only if this window is enabled, so that it does not
    // take the selection from another one.
    const bool wantsToLeave = !restartButton->Object().IsActiveSelf() || missionInfo->HasGivenUp();
    if (IsEnabled() && wantsToLeave) WayBack().Select();
}

void UIEndgameScreen::OnShown() {
    ModalWindow::OnShown();
    if (!missionInfo) return;
    PanelOfRewards().RevealCrates();
    if (!missionInfo->IsFailed()) WindowPrompt::SparePresses(); // a loser may try again at once
}

void UIEndgameScreen::OnHidden() {
    ModalWindow::OnHidden();
    GameplayCommands::UnlockPhysicsInMyCar(this);
    // Stopped so that the pending OfferContinue does not select a button of a window that is
    // already hidden.
    continueButtonEffect->StopCurrentPlayingRoutineOnHost();
    multiplayerLeaderboard->RemoveEvents();
    awaitingWinner.End();
    if (missionInfo)
        MultiplayerMissionManager::UnregisterPlayer(Nembrio::Networking::myPlayer(),
                                                    missionInfo->Identifier(), true);
}

void UIEndgameScreen::MultiplyRewards() {
    if (missionInfo) PanelOfRewards().WatchAddForDoubleRewards();
}

// Goes through the button itself rather than calling its handler, so Back and a click take the
// same path.
void UIEndgameScreen::ProcessBackRequest() {
    WayBack().Press();
}

// Hide comes first, so that GoWithLevel, when the level unloads, finds the window already on its
// way out.
void UIEndgameScreen::OnContinueButtonClick() {
    Hide();
    GameplayCommands::LeaveMissionAndLoadLevel0();
    RateMe::TryDisplayRateMePopup();
    if (videoPerInterval) videoPerInterval->TryShowAfterLevelLoaded();
}

} // namespace Lotmark
