#include "tools/debug/window/PhysicsValues.h"

namespace Lotmark::Performance {

using namespace engine;

void PhysicsValues::Restore() const {
    physicsSettings = settings;
    // The world hears only of what comes through a setter.
    physicsSettings.SetGravity(settings.Gravity());
    physicsSettings.SetBounceThreshold(settings.BounceThreshold());
    physicsSettings.SetSleepThreshold(settings.SleepThreshold());
    physicsSettings.SetSolverIterations(settings.SolverIterations());
    physicsSettings.SetStepTime(stepTime);
}

} // namespace Lotmark::Performance
