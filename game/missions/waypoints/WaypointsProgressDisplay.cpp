/*
 * Shows on the HUD how far the player is on the route. On start, WaypointsProgressDisplaying looks
 * up the objective and the HUD's display once; if either is none, nothing is shown. After that,
 * each update of the objective runs Refresh, which turns its two numbers into a caption and a
 * count for WaypointsProgressDisplay.
 */
#include "game/missions/waypoints/WaypointsProgressDisplay.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Slider.h"
#include "framework/ui/localization/Label.h"
#include "game/missions/finish/LevelObjectives.h"
#include "game/missions/objectives/WaypointObjective.h"
#include "game/screens/hud/UIGameplayButtonsHUD.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(WaypointsProgressDisplay) {
    c.Base<Component>().FIELD(textLabel).FIELD(progressLabel).FIELD(slider);
}
DESCRIBE(WaypointsProgressDisplaying) {
    c.Base<Component>();
    c.FIELD(waypointsOffset).FIELD(textKey).FIELD(startTextKey).FIELD(lastKey).FIELD(endKey);
}

void WaypointsProgressDisplay::SetProgress(std::string_view textKey, int current, int max) {
    Object().SetActive(true);
    textLabel->SetText(textKey);
    if (slider) {
        // The maximum goes first, so that the value meets the range it belongs to.
        slider->SetMaxValue(float(max));
        slider->SetValue(float(current));
    }
    // A current of 0 still shows numbers, such as 0 / 5, while -1 leaves the caption alone.
    ShowNumbers(current >= 0, current, max);
}

void WaypointsProgressDisplay::UpdateProgress(int progress, int max) {
    // The caption and the slider's maximum stay as SetProgress left them. Here a max of 0 hides
    // the numbers, not a negative progress.
    if (slider) slider->SetValue(float(progress));
    ShowNumbers(max > 0, progress, max);
}

void WaypointsProgressDisplay::ShowNumbers(bool shown, int current, int max) {
    progressLabel->Object().SetActive(shown);
    progressLabel->SetTextDirectly(Format("{0} / {1}", current, max));
}

void WaypointsProgressDisplaying::OnStarted() {
    Ref<LotmarkMission> mission = LevelObjectives::Mission();
    if (mission) objective = LevelObjectives::Find<WaypointObjective>(*mission);
    Handle<UIGameplayButtonsHUD> hud = Core::UI()->GetWindow<UIGameplayButtonsHUD>();
    if (!objective || !hud || !hud->waypointsProgressDisplay) return;
    display = hud->waypointsProgressDisplay;
    objective->ProgressUpdated.Add(this, [this](Nembrio::Missions::ObjectiveBase&) { Refresh(); });
    // Updates sent before the subscription were not heard, so the present state is fetched once.
    Refresh();
}

void WaypointsProgressDisplaying::OnDestroyed() {
    // The display belongs to the HUD and would stay visible after this object is gone.
    if (display) display->Object().SetActive(false);
}

void WaypointsProgressDisplaying::Refresh() {
    if (!display) return;
    // A negative index counts as nothing passed yet.
    int passed = std::max(objective->GetData().activeWaypoint, 0);
    int all = objective->GetData().waypointsCount;
    // With an offset of -2 and 7 waypoints, the lead-in shows 0 / 2 and 1 / 2, and the third
    // waypoint starts at 0 / 5. After 6 the last caption appears, after 7 the end caption. An
    // empty key falls through to the next case; without a start caption, the lead-in gives a
    // negative count and so no numbers.
    int leadIn = -waypointsOffset;
    if (!startTextKey.empty() && passed < leadIn)
        leadIn == 1 ? display->SetProgress(startTextKey, -1, 0)
                    : display->SetProgress(startTextKey, passed, leadIn);
    else if (!endKey.empty() && passed == all)
        display->SetProgress(endKey, -1, 0);
    else if (!lastKey.empty() && passed + 1 == all)
        display->SetProgress(lastKey, -1, 0);
    else
        display->SetProgress(textKey, passed - leadIn, all - leadIn);
}

} // namespace Lotmark
