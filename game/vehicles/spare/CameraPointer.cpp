/*
 * Describes CameraPointer as a Component without fields of its own.
 */
#include "game/vehicles/spare/CameraPointer.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(CameraPointer) {
    c.Base<Component>();
}

} // namespace Lotmark::Cameras
