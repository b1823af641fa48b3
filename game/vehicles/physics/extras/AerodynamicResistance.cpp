/*
 * Slows the body in each physics step with a force against its velocity that grows with the square
 * of its speed.
 */
#include "game/vehicles/physics/extras/AerodynamicResistance.h"

#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/HookOrder.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(AerodynamicResistance) {
    c.Base<Component>().Order(Hook::PhysicsStep, StepOrder::drag);
    c.FIELD(Cx).FIELD(Area);
}

void AerodynamicResistance::OnStarted() {
    body = Get<RigidBody>();
    cardynamics = Get<CarDynamics>();
}

void AerodynamicResistance::OnPhysicsStep() {
    Vector3 velocity = body->Velocity();
    float speedSquared = velocity.LengthSquared();
    // At 30 m/s, with a density of 1.2, Cx 0.3 and Area 2, this gives 0.5 * 1.2 * 900 * 0.3 * 2 =
    // 324 N.
    dragForce = speedSquared > 0.001f ? 0.5f * cardynamics->airDensity * speedSquared * Cx * Area : 0;
    body->AddForce(velocity.Normalized() * -dragForce);
}

} // namespace Kordyn
