#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Cameras {

// Makes whatever has an Overhang see-through while it hides the player's car or fills the picture. Belongs to
// the camera's rig.
class ClearView final : public engine::Component {
    DESCRIBED(ClearView)

public:
    float alpha = 0.15f;  // of what is in the way
    float room = 1.2f;    // metres around the camera and the line to the car
    float seconds = 0.2f; // that a change takes

    void OnFrame() override;
};

} // namespace Lotmark::Cameras
