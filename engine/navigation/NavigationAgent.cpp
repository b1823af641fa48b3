/*
 * Keeps the agent's settings and enters it in the shared NavigationCrowd while it is enabled; the
 * crowd does the walking.
 */
#include "engine/navigation/NavigationAgent.h"

#include "engine/navigation/NavigationCrowd.h"

namespace engine {

DESCRIBE(NavigationAgent) {
    c.Name("NavigationAgent").Base<Component>();
    c.FIELD(speed).FIELD(radius).FIELD(height).FIELD(turnSpeed).FIELD(isStopped);
}

bool NavigationAgent::SetDestination(const Vector3& point) {
    return IsActive() && NavigationCrowd::Get().SetDestination(*this, point);
}

void NavigationAgent::SetSpeed(float metresPerSecond) {
    // NaN and infinity leave the old speed, and a negative one becomes 0.
    if (std::isfinite(metresPerSecond)) speed = std::max(metresPerSecond, 0.0f);
}

void NavigationAgent::OnEnabled() {
    NavigationCrowd::Get().Add(*this);
}

void NavigationAgent::OnDisabled() {
    NavigationCrowd::Get().Remove(*this);
}

} // namespace engine
