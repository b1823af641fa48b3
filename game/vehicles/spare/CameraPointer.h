#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Cameras {

// Marks an object for a camera to point at.
class CameraPointer : public engine::Component {
    DESCRIBED(CameraPointer)
};

} // namespace Lotmark::Cameras
