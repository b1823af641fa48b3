#include "game/world/map/worldmap/GarageMap.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GarageMap) {
    c.Base<Component>();
}

void GarageMap::OnStarted() {
    if (Handle<MapWindow> map = Core::UI()->GetWindow<MapWindow>()) TrackingStarted.Raise(map);
}

} // namespace Lotmark
