#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Cameras {

// Turns its object towards the gameplay camera.
class LookAtCamera : public engine::Component {
    DESCRIBED(LookAtCamera)

public:
    engine::Vector3 rotationOffset = {108, 0, 0}; // degrees about its own axes, afterwards

    void OnLateFrame() override;

private:
    engine::Handle<engine::Component> camera;
};

} // namespace Lotmark::Cameras
