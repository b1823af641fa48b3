/*
 * Turns the sideways pull of gravity into a steer value, frame by frame. The tilt is scaled
 * against inputModifier with its sign kept, then bent by an exponential curve whose base,
 * multiplier, follows the sensitivity setting.
 */
#include "game/controls/SteeringAccelerometer.h"

#include "engine/input/Input.h"
#include "game/controls/SteeringModule.h"

namespace Steering {

using namespace engine;

DESCRIBE(SteeringAccelerometer) {
    c.Base<InputControllBase>().FIELD(inputModifier).FIELD(powerExponent);
}

void SteeringAccelerometer::OnCreated() {
    InputControl::OnCreated();
    Handle<SteeringModule> module = SteeringModule::Instance();
    if (!module) return;
    module->SteeringSensitivity->ValueChanged.Add(this, &SteeringAccelerometer::SteeringSensitivityChanged);
    SteeringSensitivityChanged(module->SteeringSensitivity->Value());
}

void SteeringAccelerometer::SteeringSensitivityChanged(const float& sensitivity) {
    multiplier = Pow(100, (1 - sensitivity) * powerExponent + 1);
}

void SteeringAccelerometer::OnFrame() {
    float tilt = input.Acceleration().x;
    SetValue(CalcOutput(std::copysign(InverseLerp(0, inputModifier, std::abs(tilt)), tilt)));
}

float SteeringAccelerometer::CalcOutput(float inputValue) const {
    // With powerExponent 2.5, a sensitivity of 0.8 makes multiplier 1000: half tilt gives about
    // 0.03 and full tilt 0.999. A sensitivity of 1 makes it 100, and half tilt gives 0.09.
    float strength = (Pow(multiplier, std::abs(inputValue)) - 1) / multiplier;
    return ClampLength(inputValue < 0 ? -strength : strength, 1);
}

} // namespace Steering
