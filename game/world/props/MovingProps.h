#pragma once

#include "engine/base/Quaternion.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
}

// Props that move by themselves.
namespace Lotmark {

// Bobs up and down, also while the game stands still.
class Rocking final : public engine::Component {
    DESCRIBED(Rocking)

public:
    float amplitude = 1; // metres
    float frequency = 1; // radians per second
    // Radians for each metre of its place, which put neighbours out of step.
    float xPositionOffsetMultiplier = 0;
    float zPositionOffsetMultiplier = 0;

    void OnStarted() override;
    void OnFrame() override;

private:
    float baseHeight = 0;
    float timeOffset = 0;
};

// Turns about its own axes.
class RotateObject final : public engine::Component {
    DESCRIBED(RotateObject)

public:
    engine::Vector3 rotationSpeed; // degrees per second
    bool randomize = false;        // then these are the highest speeds

    void OnCreated() override;
    void OnFrame() override;
};

// Turns, while its gondolas hang level.
class FerrisWheel final : public engine::Component {
    DESCRIBED(FerrisWheel)

public:
    std::vector<engine::Handle<engine::SceneObject>> trolleys;
    engine::Vector3 rotationSpeed; // degrees per second

    void OnCreated() override;
    void OnLateFrame() override;

private:
    std::vector<engine::Quaternion> baseRotations;
};

// Spreads the wagons evenly over the round, each time that the ride is switched on.
class RollercoasterAnimatorController final : public engine::Component {
    DESCRIBED(RollercoasterAnimatorController)

public:
    std::vector<engine::Handle<engine::Animator>> animators;

    void OnEnabled() override { Start(Spread()); }

private:
    engine::Routine Spread();
};

// The arm of a barrier, which turns about its own z axis.
class Barrier final : public engine::Component {
    DESCRIBED(Barrier)

public:
    float openAngle = 85; // degrees
    float speed = 110;    // degrees per second

    void Open();
    void Close();

private:
    engine::Routine TurnTo(float wanted);

    float angle = 0;
};

} // namespace Lotmark
