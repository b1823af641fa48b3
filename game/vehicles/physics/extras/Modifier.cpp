/*
 * Measures speed and sideways slip in each physics step and hands them to the helpers of the
 * derived class, scaled by one overall strength. At or below the minimum speed it resets them
 * instead, so that nothing of an earlier slide lingers.
 */
#include "game/vehicles/physics/extras/Modifier.h"

#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/CarMaths.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(Modifier) {
    c.Base<Component>().Order(Hook::PhysicsStep, StepOrder::modifier);
    c.FIELD(minVelocity).FIELD(overallStrength);
    c.FIELD(COGHelperStrength).FIELD(torqueHelperStrength).FIELD(gripHelperStrength);
}

void Modifier::OnStarted() {
    body = Get<RigidBody>();
    carDynamics = Get<CarDynamics>();
    axles = Get<Axles>();
    // A negative strength would turn a helper against its purpose, so it counts as none.
    for (float* strength : {&COGHelperStrength, &torqueHelperStrength, &gripHelperStrength})
        *strength = std::max(*strength, 0.0f);
}

void Modifier::OnPhysicsStep() {
    overallStrength = Clamp01(overallStrength);
    veloKmh = carDynamics->velo * kmhPerMetreASecond;
    if (veloKmh <= minVelocity) return ResetParameters();
    lateralSlip = MaxLateralSlip();
    COGHelper(std::abs(lateralSlip), overallStrength);
    TorqueHelper(lateralSlip, overallStrength);
    GripHelper(std::abs(lateralSlip), overallStrength);
}

void Modifier::OnDisabled() {
    // The object can be disabled before OnStarted has found its neighbours, and a reset needs all
    // three.
    if (body && carDynamics && axles) ResetParameters();
}

float Modifier::MaxLateralSlip() const {
    float most = 0;
    for (const Handle<Wheel>& wheel : axles->allWheels) {
        // Compares sizes but keeps the sign, which TorqueHelper needs for its direction: slips of
        // 0.4 and -1.2 give -1.2.
        if (std::abs(wheel->lateralSlip) > std::abs(most)) most = wheel->lateralSlip;
    }
    return most;
}

void Modifier::SetCOGYPosition(float shift) {
    // Measured from the marker and not from the present place, so that the shift does not add up
    // from step to step.
    Vector3 lowered = carDynamics->markerPosition + Vector3::Down() * shift;
    if (!carDynamics->centerOfMass || carDynamics->centerOfMass->LocalPosition() == lowered) return;
    carDynamics->centerOfMass->SetLocalPosition(lowered);
    body->SetCentreOfMass(lowered);
}

} // namespace Kordyn
