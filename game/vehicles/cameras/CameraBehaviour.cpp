#include "game/vehicles/cameras/CameraBehaviour.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(CameraBehaviour) {
    c.Base<Component>().FIELD(yawAngle);
}

} // namespace Lotmark::Cameras
