/*
 * Makes the tank a body of its own, joined to the car, with a mass that follows the fuel left in
 * it. OnStarted looks for the drivetrain from the parent upwards and sets up body and joint.
 * OnPhysicsStep then takes this tank's part of the drivetrain's consumption before it sets the
 * mass; without a drivetrain it does nothing.
 */
#include "game/vehicles/physics/drivetrain/FuelTank.h"

#include "engine/physics/BoxCollider.h"
#include "engine/physics/FixedJoint.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(FuelTank) {
    c.Base<Component>().Order(Hook::PhysicsStep, StepOrder::fuelTank);
    c.FIELD(tankCapacity).FIELD(currentFuel).FIELD(tankWeight).FIELD(fuelDensity);
}

void FuelTank::SetTankCapacity(float litres) {
    tankCapacity = std::max(litres, 0.0f);
    SetCurrentFuel(currentFuel);
}

void FuelTank::OnStarted() {
    if (Object().Parent()) drivetrain = Object().Parent()->GetAbove<Drivetrain>();
    if (!drivetrain) return;
    // Sends the fields through their own setters to bring them into range: 60 litres in a tank for
    // 50 become 50.
    SetTankCapacity(tankCapacity);
    SetFuelDensity(fuelDensity);
    Object().SetLayer(drivetrain->Object().Layer());

    Handle<RigidBody> car = drivetrain->Get<RigidBody>();
    body = Object().GetOrAdd<RigidBody>();
    body->SetDrag(0);
    body->SetAngularDrag(0);
    body->SetUsesGravity(true);
    body->SetKinematic(false);
    // Starts with the car's motion at this spot, or the joint would have to jerk the tank along.
    body->SetVelocity(car->VelocityAt(Transform().Position()));
    if (!Get<BoxCollider>()) Object().Add<BoxCollider>()->SetSize({0.7f, 0.25f, 0.6f});
    Handle<FixedJoint> joint = Object().GetOrAdd<FixedJoint>();
    joint->connectedBody = car;
    joint->allowsCollision = false;
}

void FuelTank::OnPhysicsStep() {
    if (!drivetrain) return;
    // An equal part for each tank in the list, whether or not the others still hold fuel.
    if (drivetrain->rpm >= Drivetrain::stoppedRpm && !drivetrain->fuelTanks.empty())
        SetCurrentFuel(currentFuel -
                       drivetrain->instantConsumption * FrameTime() / float(drivetrain->fuelTanks.size()));
    // A full tank with the defaults weighs 10 + 0.73722 * 50 = 46.9 kg.
    body->SetMass(tankWeight + fuelDensity * currentFuel);
}

} // namespace Kordyn
