#include "game/garage/scene/GarageManager.h"

#include "engine/scene/Scene.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageManager) {
    c.Base<Component>().FIELD(cameraBehaviour);
}

Handle<GarageManager> GarageManager::Instance() {
    return scenes.Find<GarageManager>();
}

} // namespace Lotmark::Garage
