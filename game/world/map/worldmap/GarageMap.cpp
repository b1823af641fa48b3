/*
 * Loads the map in a garage scene and announces it through its own event, which garage points
 * subscribe to in OnCreated; raising it in OnStarted lets them be ready.
 */
#include "game/world/map/worldmap/GarageMap.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/common/Moment.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GarageMap) {
    c.Base<Component>();
}

void GarageMap::OnStarted() {
    Handle<MapWindow> map = MapWindow::Init();
    if (map) TrackingStarted.Raise(map);
}

void GarageMap::OnDestroyed() {
    // After shutdown there is no UI service to ask, and during gameplay the map is left alone.
    if (!Core::IsInitialized() || Moment::isGameplay) return;
    if (Handle<MapWindow> map = Core::UI()->GetWindow<MapWindow>()) map->DeInit();
}

} // namespace Lotmark
