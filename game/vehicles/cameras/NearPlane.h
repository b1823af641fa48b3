#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Cameras {

// Begins the picture farther ahead while nothing stands close to the camera on its object: depths are then
// told apart more finely, and what lies thinly on a wall or on the ground does not flicker from afar.
class NearPlane final : public engine::Component {
    DESCRIBED(NearPlane)

public:
    void OnLateFrame() override;
};

} // namespace Lotmark::Cameras
