/*
 * Registers CameraPointer with the engine as a component that describes no fields.
 */
#include "game/vehicles/cameras/CameraPointer.h"

namespace Lotmark::Cameras {

DESCRIBE(CameraPointer) {
    c.Base<engine::Component>();
}

} // namespace Lotmark::Cameras
