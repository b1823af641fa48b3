/*
 * Prepares the small displays when the window is about to show, and sets the comfort point sliders
 * again after each loaded level. The slider of the open world follows Moment::isOpenWorld. The one
 * for missions appears only if a loaded objective limits the points, and takes its limit from
 * there.
 */
#include "game/screens/hud/UIGameplayButtonsHUD.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/missions/scoring/ComfortPointsObjective.h"
#include "game/missions/scoring/ComfortPointsSlider.h"
#include "game/missions/scoring/LoadedObjective.h"
#include "game/progression/milestones/SideMilestonesPanel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIGameplayButtonsHUD) {
    c.Base<Nembrio::UI::HudWindow>();
    c.FIELD(waypointsProgressDisplay).FIELD(rewindButton).METHOD(HideRewindButton);
    c.FIELD(comfortPointsSlider).FIELD(comfortPointsMissionSlider).FIELD(sideMilestonesPanel);
}

void UIGameplayButtonsHUD::OnWillShow() {
    HudWindow::OnWillShow();
    if (sideMilestonesPanel) sideMilestonesPanel->Initialize();
    levels = GameplayEvents::LevelLoaded.Add({this, &UIGameplayButtonsHUD::ShowComfortPoints});
    // The level may have been loaded before the window shows, and then no event would follow to
    // set the sliders.
    ShowComfortPoints();
}

void UIGameplayButtonsHUD::ShowComfortPoints() {
    if (comfortPointsSlider) {
        comfortPointsSlider->Object().SetActive(Moment::isOpenWorld);
        comfortPointsSlider->SetSlider();
    }
    if (!comfortPointsMissionSlider) return;
    Ref<ComfortPointsObjective> limit = FindLoadedObjective<ComfortPointsObjective>();
    // This also switches the slider off when a new level has no such objective.
    comfortPointsMissionSlider->Object().SetActive(limit != nullptr);
    if (limit) comfortPointsMissionSlider->SetLimit(limit->maxNegativePoints);
}

// Nothing in this class switches the button on again.
void UIGameplayButtonsHUD::HideRewindButton() {
    if (rewindButton) rewindButton->SetActive(false);
}

} // namespace Lotmark
