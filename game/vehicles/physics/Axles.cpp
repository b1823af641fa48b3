/*
 * Builds the wheel lists that other code walks through from the wheels assigned to each axle.
 * SetWheels runs at creation and leaves out missing wheels, so users of the lists need no test for
 * null; CheckWheels warns of gaps at the start. After wheels are assigned anew, SetWheels must run
 * again, or the lists stay as they were.
 */
#include "game/vehicles/physics/Axles.h"

#include "framework/core/logging/Log.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

// The list of wheels is no field here because SetWheels derives it.
DESCRIBE(Axle) {
    c.FIELD(leftWheel).FIELD(rightWheel).FIELD(powered);
    c.FIELD(suspensionTravel).FIELD(suspensionRate).FIELD(bumpRate).FIELD(reboundRate);
    c.FIELD(fastBumpFactor).FIELD(fastReboundFactor).FIELD(antiRollBarRate);
    c.FIELD(brakeFrictionTorque).FIELD(handbrakeFrictionTorque);
    c.FIELD(maxSteeringAngle).FIELD(camber).FIELD(deltaCamber);
    c.FIELD(tires).FIELD(forwardGripFactor).FIELD(sidewaysGripFactor);
    c.FIELD(tiresPressure).FIELD(optimalTiresPressure);
}

DESCRIBE(Axles) {
    c.Base<Component>().Order(StartOrder::axles);
    c.FIELD(frontAxle).FIELD(rearAxle).FIELD(otherAxles);
}

void Axles::SetWheels() {
    if (frontAxle.leftWheel) frontAxle.leftWheel->wheelPos = WheelPos::FRONT_LEFT;
    if (frontAxle.rightWheel) frontAxle.rightWheel->wheelPos = WheelPos::FRONT_RIGHT;
    if (rearAxle.leftWheel) rearAxle.leftWheel->wheelPos = WheelPos::REAR_LEFT;
    if (rearAxle.rightWheel) rearAxle.rightWheel->wheelPos = WheelPos::REAR_RIGHT;

    // Emptied first, so that a second call does not list wheels twice.
    allWheels.clear();
    ForEachAxle([this](Axle& axle) {
        axle.camber = std::clamp(axle.camber, -10.0f, 10.0f);
        axle.wheels = {axle.leftWheel, axle.rightWheel};
        std::erase(axle.wheels, nullptr);
        allWheels.insert(allWheels.end(), axle.wheels.begin(), axle.wheels.end());
    });
    // Counts the wheels present: with two in front, one at the rear and two on another axle, the
    // others start at index 3 of 5.
    otherWheels.assign(allWheels.begin() + std::ssize(frontAxle.wheels) + std::ssize(rearAxle.wheels),
                       allWheels.end());
}

// Covers front and rear only; a gap in otherAxles brings no warning.
void Axles::CheckWheels() const {
    if (!frontAxle.leftWheel) WarnOfMissing("front left");
    if (!frontAxle.rightWheel) WarnOfMissing("front right");
    if (!rearAxle.leftWheel) WarnOfMissing("rear left");
    if (!rearAxle.rightWheel) WarnOfMissing("rear right");
}

void Axles::WarnOfMissing(std::string_view place) const {
    Nembrio::Log::WarningFormat("Kordyn: {0} wheel not assigned  ({1})", place, Object().Name());
}

int Axles::NumberOfWheelsOnGround() const {
    return int(
        std::ranges::count_if(allWheels, [](const Handle<Wheel>& wheel) { return wheel->onGroundDown; }));
}

} // namespace Kordyn
