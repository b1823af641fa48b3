#include "game/garage/cars/GarageCarList.h"

#include "engine/scene/Scene.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageCarList) {
    c.Base<Component>();
}

Handle<GarageCarList> GarageCarList::Instance() {
    return scenes.Find<GarageCarList>();
}

} // namespace Lotmark::Garage
