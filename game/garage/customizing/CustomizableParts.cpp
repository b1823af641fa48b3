#include "game/garage/customizing/CustomizableParts.h"

#include "engine/render/Camera.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CustomizableParts) {
    c.Base<Component>().FIELD(partCameras);
}

Handle<Camera> CustomizableParts::Step(int step) {
    int count = int(partCameras.size());
    if (count == 0) return nullptr;
    current = (current + count + step) % count;
    return partCameras[current];
}

} // namespace Lotmark::Garage
