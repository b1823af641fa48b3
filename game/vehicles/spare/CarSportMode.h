#pragma once

#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"

namespace Kordyn {

// Sharpens the car on its object while the shared switch is on. Each field is the factor on the value of the
// same name in the drivetrain, the controller or both axles.
class CarSportMode final : public engine::Component {
    DESCRIBED(CarSportMode)

public:
    float maxPower = 2;
    float maxTorque = 2;
    float shiftTime = 0.5f;
    float finalDriveRatio = 0.8f;

    float steerReleaseTime = 0.5f;
    float steerTime = 0.5f;
    float veloSteerReleaseTime = 0.5f;
    float veloSteerTime = 0.5f;

    float forwardGripFactor = 1;
    float sidewaysGripFactor = 1;
    float brakeFrictionTorque = 1;
    float suspensionRate = 1;
    float bumpRate = 1;
    float reboundRate = 1;

    float engineThrottlePitchFactor = 1.5f; // on the sound's enginePitchFactor

    engine::Ref<Nembrio::SmartProperty<bool>> SportMode; // off whenever such a car is made

    void ChangeMode(const bool& value);

    void OnCreated() override;

private:
    bool sportMode = false; // the factors are applied
};

} // namespace Kordyn
