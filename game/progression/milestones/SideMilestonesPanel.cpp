/*
 * Keeps a small foldable view of the current milestone in step with its progress. OnFrame compares
 * the milestone and its progress with what was last drawn and calls Populate on a difference, so
 * setting lastProgress to -1 is enough to force a redraw. Show and Hide both go through Fold,
 * which switches the parts and populates, before they start the slide effects.
 */
#include "game/progression/milestones/SideMilestonesPanel.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/kit/ProgressBar.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/progression/goals/ShownCount.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/ui/indicators/Indicator.h"
#include "game/ui/panels/SlideInEffect.h"
#include "game/vehicles/PlayersCar.h"
#include "game/world/roads/SpeedUnitSettings.h"

namespace Milestones {

using namespace engine;
using namespace Lotmark;
using Nembrio::Localization::PlayersCulture;

DESCRIBE(SideMilestonesPanel) {
    c.Base<Component>().FIELD(isHidden).FIELD(milestoneDescription).FIELD(progressLabel).FIELD(level);
    c.FIELD(progressBar).FIELD(effect).FIELD(mainEffect).FIELD(arrowIn).FIELD(arrowOut).FIELD(claimPanel);
    c.FIELD(progressPanel).FIELD(basePanel).FIELD(mainIcon).FIELD(indicator);
    c.METHOD(ToggleVisibility).METHOD(ShowMilestonesWindow);
}

void SideMilestonesPanel::Initialize() {
    // The next OnFrame finds a difference even without a milestone, where progress counts as 0.
    // The lambda takes whatever arguments an event has, so it serves both subscriptions.
    auto drawAnew = [this](auto&&...) { lastProgress = -1; };
    languages = Core::Localization()->LanguageChanged.Add(drawAnew);
    units = TrafficSystem::SpeedUnitSettings::IsMphUnit()->ValueChanged.Add(drawAnew);
    levels = GameplayEvents::LevelLoaded.Add({this, &SideMilestonesPanel::FollowLevel});
    lessons = TutorialsHandler::LobbyTutorialFinished.Add({this, &SideMilestonesPanel::FollowLevel});
    // With a car present the level may have loaded before the subscription above, so its state is
    // applied now.
    if (PlayersCar::Vehicle()) FollowLevel();
    // Either way Fold runs and fills the panel for the first time.
    isHidden ? Hide() : Show();
}

void SideMilestonesPanel::FollowLevel() {
    Object().SetActive(Moment::isOpenWorld && !Moment::IsLesson());
}

void SideMilestonesPanel::OnFrame() {
    if (!Core::IsInitialized()) return;
    Ref<BaseMilestone> current = MilestonesHandler::CurrentMilestone();
    // Comparing the milestone as well catches a new one that stands at the same progress as the
    // old.
    if (current.Get() != milestone.Get() || lastProgress != (current ? current->ObjectiveDone() : 0))
        Populate();
}

void SideMilestonesPanel::Populate() {
    milestone = MilestonesHandler::CurrentMilestone();
    lastProgress = milestone ? milestone->ObjectiveDone() : 0;
    bool isToClaim = milestone && milestone->Finished();
    indicator->SetValue(isToClaim && isHidden);
    // While folded, the badge is all that needs updating. Fold calls Populate again on opening, so
    // the rest is not left stale.
    if (isHidden) return;
    level->SetContent(MilestonesHandler::CurrentMilestoneID());
    claimPanel->SetActive(isToClaim);
    // Never on together with claimPanel; without a milestone both are off.
    progressPanel->SetActive(milestone && !isToClaim);
    if (!milestone) return milestoneDescription->SetText("milestones.allCompleted");

    ShownCount count = milestone->ShownProgress();
    milestone->ShowDescriptionIn(*milestoneDescription);
    progressBar->SetValue(count.Share());
    // Distances get two fixed decimals, as in "1.50/5", and other goals plain numbers, as in
    // "3/10".
    progressLabel->SetTextDirectly(milestone->useDistance
                                       ? Format(PlayersCulture(), "{0:0.00}/{1}", count.done, count.all)
                                       : Format("{0}/{1}", count.done, count.all));
}

void SideMilestonesPanel::Show() {
    // Hide leaves the base switched off, so it must be on again before its effect starts.
    basePanel->SetActive(true);
    Fold(false);
    effect->StartEffect();
    mainEffect->StartEffect();
}

void SideMilestonesPanel::Hide() {
    Fold(true);
    effect->StartEffectBackward();
    // The base is switched off by the callback and not here, so that it stays visible while it
    // slides out.
    mainEffect->StartEffectBackward({this, &SideMilestonesPanel::SwitchOffBase});
}

void SideMilestonesPanel::Fold(bool folded) {
    // Set before Populate, which reads it to choose between the badge and the full view.
    isHidden = folded;
    mainIcon->SetActive(folded);
    level->Object().SetActive(!folded);
    if (arrowIn && arrowOut) {
        arrowIn->SetActive(!folded);
        arrowOut->SetActive(folded);
    }
    Populate();
}

void SideMilestonesPanel::ShowMilestonesWindow() {
    // Goes by the milestone that Populate last stored, so the click answers what the panel shows.
    if (milestone && milestone->Finished()) Core::UI()->ShowWindow(MilestonesHandler::windowKey);
}

} // namespace Milestones
