#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace Lotmark {

// Turns its object so that a canvas on it can be read from the camera or from the player's car.
class Billboard : public engine::Component {
    DESCRIBED(Billboard)

public:
    enum class FocusMode {
        Fixed = 0,
        CameraBillboard = 1, // parallel to the screen
        Camera = 2,
        Vehicle = 3
    };
    static constexpr int freezeX = 2, freezeY = 4, freezeZ = 8;

    FocusMode mode = FocusMode::Fixed;
    engine::Vector3 lookOffset;     // metres from the camera or the car
    bool useRelativeOffset = false; // along that one's own axes
    int freezeRotation = 0;         // the sum of the angles that stay as they were at the start

    static engine::Handle<engine::Camera> GameplayCamera(); // none outside of that state
    bool FreezeRotation() const { return freezeRotation != 0; }
    void Face();

    void OnCreated() override;
    void OnLateFrame() override { Face(); }

private:
    void TurnFrom(const engine::Transform& target);

    engine::Vector3 cachedRotation;
};

} // namespace Lotmark
