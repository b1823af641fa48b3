/*
 * Records how a vehicle's bodies, wheels and drivetrain move, stops the wheels and the drivetrain,
 * and can put all of it back. The constructor must run before the bodies are stopped, since it
 * reads their velocities as they are. GiveBack() restores that same vehicle, while SetGoing()
 * gives any vehicle a plain forward speed and needs no record.
 */
#include "game/flow/states/CarMomentum.h"

#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Lotmark {

using namespace engine;

namespace {

// Starts from the parent where there is one, so bodies and wheels beside the vehicle are reached
// too.
const SceneObject& WholeOf(const CompoundVehicle& vehicle) {
    return vehicle.Object().Parent() ? *vehicle.Object().Parent() : vehicle.Object();
}

} // namespace

CarMomentum::CarMomentum(Handle<CompoundVehicle> moving)
    : vehicle(moving), place(moving->Transform().Position()), drivetrain(moving->Get<Kordyn::Drivetrain>()) {
    const SceneObject& whole = WholeOf(*vehicle);
    // The part of the velocity along the car's nose: 10 m/s straight sideways gives 0, and backing
    // gives a negative speed.
    if (Handle<RigidBody> body = vehicle->Body())
        speed = Dot(body->Velocity(), vehicle->Transform().Forward());
    for (const Handle<RigidBody>& body : whole.GetAllBelow<RigidBody>())
        bodies.push_back({body, body->Velocity(), body->AngularVelocity()});
    for (const Handle<Kordyn::Wheel>& wheel : whole.GetAllBelow<Kordyn::Wheel>())
        wheels.push_back({wheel, std::exchange(wheel->angularVelocity, 0)});
    if (!drivetrain) return;
    // Read before ComeToRest() below, which would change what is to be remembered.
    gear = drivetrain->GearOnItsWay();
    engineSpin = drivetrain->engineAngularVelo;
    drivetrain->ComeToRest();
}

// Its gearbox finds the gear by itself.
void CarMomentum::SetGoing(CompoundVehicle& standing, float speed) {
    const Vector3 velocity = standing.Transform().Forward() * speed;
    for (const Handle<RigidBody>& body : WholeOf(standing).GetAllBelow<RigidBody>())
        body->SetVelocity(velocity);
    // Rolling without slip: 15 m/s on a wheel of 0.3 m radius makes 50 rad/s.
    for (const Handle<Kordyn::Wheel>& wheel : WholeOf(standing).GetAllBelow<Kordyn::Wheel>())
        wheel->angularVelocity = speed / wheel->radius;
    if (auto dynamics = standing.Get<Kordyn::CarDynamics>()) dynamics->MeetSpeed();
}

void CarMomentum::GiveBack() const {
    constexpr float samePlace = 2; // metres; what is drawn trails the body by a step
    if (!vehicle || Distance(vehicle->Transform().Position(), place) > samePlace) return;
    for (const auto& [body, velocity, angularVelocity] : bodies) {
        if (!body) continue;
        body->SetVelocity(velocity);
        body->SetAngularVelocity(angularVelocity);
    }
    for (const auto& [wheel, angularVelocity] : wheels) {
        if (wheel) wheel->angularVelocity = angularVelocity;
    }
    if (!drivetrain) return;
    drivetrain->gear = gear;
    drivetrain->engineAngularVelo = engineSpin;
    vehicle->Get<Kordyn::CarDynamics>()->MeetSpeed();
}

} // namespace Lotmark
