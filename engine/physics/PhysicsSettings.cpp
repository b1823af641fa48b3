#include "engine/physics/PhysicsSettings.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/physics/PhysicsWorld.h"

namespace engine {

namespace {

std::array<std::uint32_t, 32>& MetLayers() {
    static auto& table = *[] {
        auto* made = new std::array<std::uint32_t, 32>;
        made->fill(~0u);
        return made;
    }();
    return table;
}

} // namespace

PhysicsSettings& physicsSettings = *new PhysicsSettings;

void PhysicsSettings::SetGravity(const Vector3& newGravity) {
    if (!std::isfinite(newGravity.LengthSquared())) return LogWarning("gravity must be finite");
    if (gravity == newGravity) return;
    gravity = newGravity;
    PhysicsWorld::Get().WakeAll();
}

void PhysicsSettings::SetBounceThreshold(float metresPerSecond) {
    if (metresPerSecond >= 0) bounceThreshold = metresPerSecond;
}

void PhysicsSettings::SetSleepThreshold(float threshold) {
    if (threshold >= 0) sleepThreshold = threshold;
}

void PhysicsSettings::SetSolverIterations(int count) {
    if (count < 1) return LogWarning("without a solver iteration bodies sink through each other");
    solverIterations = count;
}

float PhysicsSettings::StepTime() const {
    return Clock::StepTime();
}

void PhysicsSettings::SetStepTime(float seconds) {
    Clock::SetStepTime(seconds);
}

std::int64_t PhysicsStep() {
    return PhysicsWorld::Get().StepNumber();
}

bool LayersMeet(int a, int b) {
    return MetLayers()[a] >> b & 1;
}

LayerMask LayersMetBy(int layer) {
    return {MetLayers()[layer]};
}

void IgnoreLayers(int a, int b, bool ignored) {
    if (LayersMeet(a, b) != ignored) return;
    MetLayers()[a] ^= 1u << b;
    if (a != b) MetLayers()[b] ^= 1u << a;
    PhysicsWorld::Get().LayersChanged();
}

} // namespace engine
