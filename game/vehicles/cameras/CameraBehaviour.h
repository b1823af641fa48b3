#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark::Cameras {

// The rig of a camera that orbits its target.
class CameraBehaviour : public engine::Component {
    DESCRIBED(CameraBehaviour)

public:
    float yawAngle = 0; // degrees round the target; 0 is behind it
};

} // namespace Lotmark::Cameras
