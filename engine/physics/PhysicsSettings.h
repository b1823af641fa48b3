#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Layers.h"

namespace engine {

// The settings of the one physics world; on the main thread only.
class PhysicsSettings {
public:
    const Vector3& Gravity() const { return gravity; }
    void SetGravity(const Vector3& metresPerSecondSquared);
    float BounceThreshold() const { return bounceThreshold; }
    void SetBounceThreshold(float metresPerSecond); // slower hits do not bounce
    float SleepThreshold() const { return sleepThreshold; }
    void SetSleepThreshold(float threshold); // of bodies without one of their own
    int SolverIterations() const { return solverIterations; }
    void SetSolverIterations(int count); // less than 1 is refused
    float StepTime() const;
    void SetStepTime(float seconds); // refused outside 0.005 to 0.05

    bool queriesHitTriggers = false;
    bool queriesHitBackFaces = false;
    bool stepsByItself = true;

    // Only stored.
    int velocityIterations = 1;
    float contactOffset = 0.01f;
    bool synchronisesTransforms = true;
    bool clothCollides = false;

private:
    Vector3 gravity = {0, -9.81f, 0};
    float bounceThreshold = 1;
    float sleepThreshold = 0.01f;
    int solverIterations = 10;
};

extern PhysicsSettings& physicsSettings;

// Counts the physics steps since the start: for stay hooks that must count once a step.
std::int64_t PhysicsStep();

// Who meets whom, by layer; content/layers.xml says it first.
bool LayersMeet(int a, int b);
LayerMask LayersMetBy(int layer);
void IgnoreLayers(int a, int b, bool ignored = true);

} // namespace engine
