#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Animator;
}

namespace Kordyn {

class CarController;

// Base of what moves the steering wheel before the driver's seat as the car above it steers.
class CabinWheelAnimationBase : public engine::Component {
    DESCRIBED(CabinWheelAnimationBase)

public:
    bool inverse = false;
    float smooth = 0.1f;     // seconds, away from the middle
    float backSmooth = 0.1f; // and back to it

protected:
    float SignedSteering(); // -1..1; right is negative unless `inverse`

private:
    engine::Handle<CarController> carController;
};

// Turns its object about its own z axis.
class CabinWheelRotation final : public CabinWheelAnimationBase {
    DESCRIBED(CabinWheelRotation)

public:
    float maxAngle = 180; // degrees at full lock

    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Vector3 rotation; // degrees; only z changes
    float zVelo = 0;
};

// Plays the turning clips of the animator on its object forwards, and backwards on the way to the middle. The
// machine is like Animation/SteeringWheel.
class CabinWheelAnimation final : public CabinWheelAnimationBase {
    DESCRIBED(CabinWheelAnimation)

public:
    float forwardSpeed = 0.4f; // of the clips
    float backSpeed = -1.8f;

    void OnCreated() override;
    void OnFrame() override;

private:
    void TurnAway();
    void TurnBack();

    engine::Handle<engine::Animator> animator;
    float speed = 0;
    float speedVelo = 0;
};

} // namespace Kordyn
