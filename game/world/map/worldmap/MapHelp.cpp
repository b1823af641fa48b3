/*
 * Keeps the help in step with the input device last used and with what a press on the chosen
 * marker would do. OnFrame compares both with what was last shown and calls Show only on a change;
 * Show first records the new state and then writes the labels from it. The action is a text key,
 * and an empty one hides the part about choosing.
 */
#include "game/world/map/worldmap/MapHelp.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/Moment.h"
#include "game/missions/start/MissionNavigationItem.h"
#include "game/world/map/NavigationItem.h"
#include "game/world/map/worldmap/MapVehicle.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MapHelp) {
    c.Base<Component>().FIELD(sentence).FIELD(keys).FIELD(choice).FIELD(action).FIELD(filters);
}

namespace {

// What a press on the chosen marker does. In a mission there are no missions or garages, nor filters.
const char* ActionOfChosen() {
    Handle<NavigationItem> chosen = NavigationListener::Selected();
    // The order decides: in a garage it is travel whatever is chosen, and a player's marker offers
    // his profile even outside the open world.
    if (MapWindow::IsInGarage()) return "map.fastTravel";
    if (chosen && chosen->Get<MapVehicle>()) return "map.profile";
    if (!Moment::isOpenWorld) return "";
    return As<MissionNavigationItem>(chosen) ? "map.open" : "map.route";
}

} // namespace

void MapHelp::OnFrame() {
    // The action alone does not tell of a choice: in a garage it is the same with and without one,
    // yet the sentence differs.
    const bool isNew = shownAction != ActionOfChosen() || hasChosen != bool(NavigationListener::Selected());
    if (isNew || shownDevice != input.LastDevice()) Show();
}

void MapHelp::Show() {
    shownDevice = input.LastDevice();
    shownAction = ActionOfChosen();
    hasChosen = bool(NavigationListener::Selected());
    const bool isPointer = shownDevice == InputDevice::Mouse || shownDevice == InputDevice::Finger;
    sentence->Object().SetActive(isPointer);
    keys->SetActive(!isPointer);
    choice->SetActive(!shownAction.empty());
    filters->SetActive(!MapWindow::IsInGarage());
    if (!shownAction.empty()) action->SetText(shownAction);
    if (hasChosen && !shownAction.empty())
        sentence->SetText("map.pressAgain", Core::Localization()->GetString(shownAction));
    else
        sentence->SetText(Moment::isOpenWorld && !MapWindow::IsInGarage() ? "map.pointerHelp"
                                                                          : "map.coursePointerHelp");
}

} // namespace Lotmark
