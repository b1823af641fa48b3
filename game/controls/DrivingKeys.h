#pragma once

#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"

namespace Steering {

class ISteeringInput;
class TouchScreenCarController;

// Keys and gamepad for the player's car, by the names of content/input/bindings.xml. They write the same
// properties as the controls on the screen, and take turns with them. It stands beside the car's controller.
class DrivingKeys : public engine::Component {
    DESCRIBED(DrivingKeys)

public:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    struct Axes {
        float throttle = 0;
        float brake = 0;
        float steer = 0;
        float handbrake = 0;

        bool operator==(const Axes&) const = default;
    };

    static Axes ReadAxes();
    static void WorkSwitches();
    void Bind(const ISteeringInput& inputs);
    void Write(const Axes& axes);
    void HoldHorn(bool isHeld);

    engine::Handle<TouchScreenCarController> controller;
    Axes written;
    bool holdsHorn = false;
    // Once the car is the player's.
    engine::Ref<Nembrio::SmartProperty<float>> throttle, brake, steer, handbrake;
};

} // namespace Steering
