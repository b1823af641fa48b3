#pragma once

#include "game/controls/InputControll.h"

namespace Steering {

// Steers by the sideways tilt of the device: gently near the middle, and less so the higher the sensitivity.
class SteeringAccelerometer : public InputControl<float> {
    DESCRIBED(SteeringAccelerometer)

public:
    float inputModifier = 1;    // gravities that count as full tilt
    float powerExponent = 2.5f; // how strongly the sensitivity bends the response

    float CalcOutput(float inputValue) const; // both -1 to 1

    void OnCreated() override;
    void OnFrame() override;

private:
    void SteeringSensitivityChanged(const float& sensitivity);

    float multiplier = 1;
};

} // namespace Steering
