#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Cameras {

// Lets the camera of its object see as much less far as the machine was slower than its frame rate asks.
class SetCameraDistance : public engine::Component {
    DESCRIBED(SetCameraDistance)

public:
    void OnStarted() override;
};

} // namespace Lotmark::Cameras
