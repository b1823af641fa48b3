/*
 * Supplies the helpers that Modifier calls in a physics step above the minimum speed: they lower
 * the centre of mass, add a torque about the car's up axis and write extra grip into the wheels.
 * The lowered mass and the grip stay until overwritten, so ResetParameters calls those two helpers
 * with zero strength to take them back.
 */
#include "game/vehicles/physics/extras/Arcader.h"

#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarMaths.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(Arcader) {
    c.Base<Modifier>();
}

void Arcader::COGHelper(float absLateralSlip, float strength) {
    COGYShift = COGHelperStrength * Clamp01(absLateralSlip) * 0.35f * strength;
    SetCOGYPosition(COGYShift);
}

void Arcader::TorqueHelper(float signedLateralSlip, float strength) {
    // Slip counts only beyond 1: a slip of 1.5 with helper strength 1 and strength 0.5 gives 0.5 *
    // 10000 * 0.5 = 2500 N·m.
    float excess = std::abs(signedLateralSlip) - 1;
    torque = torqueHelperStrength * excess * Sign(signedLateralSlip) * 10000 * strength;
    if (excess > 0) body->AddLocalTorque(Vector3::Up() * -torque);
}

void Arcader::GripHelper(float absLateralSlip, float strength) {
    gripSlip = Clamp01(absLateralSlip) * strength;
    gripVelo = gripHelperStrength * (veloKmh - minVelocity) * 0.0015f * strength;
    for (const Handle<Wheel>& wheel : axles->allWheels) {
        if (!wheel) continue; // a car that is taken apart
        wheel->gripSlip = gripSlip;
        wheel->gripVelo = gripVelo;
    }
}

void Arcader::ResetParameters() {
    COGHelper(0, 0);
    GripHelper(0, 0);
}

} // namespace Kordyn
