#include "game/world/map/worldmap/MapHelp.h"

#include "engine/scene/SceneObject.h"
#include "framework/ui/kit/KeyHint.h"
#include "framework/ui/localization/Label.h"
#include "game/common/Moment.h"
#include "game/missions/start/MissionNavigationItem.h"
#include "game/world/map/NavigationItem.h"
#include "game/world/map/worldmap/MapVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MapHelp) {
    c.Base<Component>();
}

namespace {

// By what a press on the chosen marker does. In a mission there are no missions or garages, nor filters.
const char* TextForKeys() {
    Handle<NavigationItem> chosen = NavigationListener::Selected();
    if (chosen && chosen->Get<MapVehicle>()) return "map.playerHelp";
    if (!Moment::isOpenWorld) return "map.courseKeysHelp";
    return As<MissionNavigationItem>(chosen) ? "map.missionHelp" : "map.keysHelp";
}

} // namespace

void MapHelp::OnFrame() {
    if (shownDevice != input.LastDevice() || shownText != TextForKeys()) Show();
}

void MapHelp::Show() {
    shownDevice = input.LastDevice();
    shownText = TextForKeys();
    Nembrio::UI::Label& label = *Get<Nembrio::UI::Label>();
    if (shownDevice == InputDevice::Mouse || shownDevice == InputDevice::Finger)
        return label.SetText(Moment::isOpenWorld ? "map.pointerHelp" : "map.coursePointerHelp");
    auto keys = [&](std::initializer_list<const char*> bindings) {
        std::string all, last;
        for (const char* binding : bindings) {
            std::string name = Nembrio::UI::KeyHint::NameOf(binding, shownDevice);
            if (name != std::exchange(last, name))
                all += (all.empty() ? "" : " ") + name; // a stick is named once
        }
        return all;
    };
    label.SetText(shownText, keys({"MapUp", "MapLeft", "MapDown", "MapRight"}),
                  keys({"MapZoomOut", "MapZoomIn"}), keys({"MoveLeft", "MoveUp", "MoveDown", "MoveRight"}),
                  keys({"Submit"}), keys({"MapSwitches"}));
}

} // namespace Lotmark
