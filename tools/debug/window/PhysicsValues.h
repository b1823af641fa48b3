#pragma once

#include "engine/physics/PhysicsSettings.h"

namespace Lotmark::Performance {

// The settings of the physics as they were when this was made.
class PhysicsValues {
public:
    void Restore() const;

private:
    engine::PhysicsSettings settings = engine::physicsSettings;
    float stepTime = engine::physicsSettings.StepTime(); // seconds
};

} // namespace Lotmark::Performance
