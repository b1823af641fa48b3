#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace Lotmark::Cameras {

// Widens the picture of the camera on its object while the player's car is fast, so that it looks fast.
class SpeedView : public engine::Component {
    DESCRIBED(SpeedView)

public:
    float from = 40;   // km/h
    float to = 120;    // km/h, from which on it is widest
    float wider = 9;   // degrees
    float damping = 2; // per second

    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Handle<engine::Camera> camera;
    float usual = 0; // degrees
    float added = 0;
};

} // namespace Lotmark::Cameras
