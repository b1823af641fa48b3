#include "game/world/map/worldmap/ShowMap.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/common/Moment.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowMap) {
    c.Base<Component>().FIELD(text);
    c.METHOD(Show).METHOD(Hide).METHOD(ShowInstance);
}

void ShowMap::ShowInstance() {
    Open(instance ? instance->text : "");
}

// A window beneath the map would come back in the mission that is started from there.
void ShowMap::Show() {
    bool isDriving = Moment::isGameplay;
    if (!isDriving || !Core::UI()->GetCurrentFocusedWindow()) Open(text);
}

void ShowMap::Open(const std::string& title) {
    if (Moment::isRewinding) return; // its own screen is there, or about to come
    Handle<MapWindow> map = Core::UI()->GetWindow<MapWindow>();
    if (!map || map->IsVisible() || map->IsShowing()) return;
    map->ShowTogglesAndLegend(Moment::isOpenWorld && !MapWindow::IsInGarage());
    map->SetLabel(title.empty() ? "map.title" : title);
    map->Show();
}

void ShowMap::Hide() {
    if (Handle<MapWindow> map = Core::UI()->GetWindow<MapWindow>()) map->Close();
}

} // namespace Lotmark
