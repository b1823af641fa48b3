/*
 * Applies drag, and a down force that is a fixed multiple of it, to the body above at the wing's
 * own position, so the push also tips the car about its centre of mass.
 */
#include "game/vehicles/physics/extras/Wing.h"

#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/CarMaths.h"
#include "game/vehicles/physics/HookOrder.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(Wing) {
    c.Base<Component>().Order(Hook::PhysicsStep, StepOrder::wing);
    c.FIELD(dragCoefficient).FIELD(angleOfAttack).FIELD(area);
}

void Wing::OnStarted() {
    body = GetAbove<RigidBody>();
    cardynamics = GetAbove<CarDynamics>();
}

void Wing::OnPhysicsStep() {
    if (!body || !cardynamics) return;
    Vector3 velocity = body->Velocity();
    float speedSquared = velocity.WithY(0).LengthSquared();
    // Below about 0.32 m/s no force is applied, and the two fields keep their last values.
    if (speedSquared <= 0.1f) return;
    dragForce = 0.5f * cardynamics->airDensity * speedSquared * dragCoefficient * area;
    downForce = dragForce * float(angleOfAttack);
    Vector3 forward = Transform().Forward();
    // Rolling backwards flips the course, so the drag still works against the motion.
    Vector3 course = forward * Sign(Dot(velocity, forward));
    body->AddForceAt(-Transform().Up() * downForce - course * dragForce, Transform().Position());
}

} // namespace Kordyn
