#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Spins its object in game time.
class RotateImage final : public engine::Component {
    DESCRIBED(RotateImage)

public:
    engine::Vector3 rotationSpeed; // degrees per second about its own axes
    bool isRotating = false;

    void ToggleRotation(bool rotationActive); // either way it goes back to its first angle

    void OnCreated() override { baseRotation = Transform().LocalRotation(); }
    void OnFrame() override;

private:
    std::optional<engine::Quaternion> baseRotation;
};

} // namespace Lotmark
