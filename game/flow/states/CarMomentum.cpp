#include "game/flow/states/CarMomentum.h"

#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Lotmark {

using namespace engine;

CarMomentum::CarMomentum(Handle<CompoundVehicle> moving)
    : vehicle(moving), place(moving->Transform().Position()), drivetrain(moving->Get<Kordyn::Drivetrain>()) {
    const SceneObject& whole = vehicle->Object().Parent() ? *vehicle->Object().Parent() : vehicle->Object();
    for (const Handle<RigidBody>& body : whole.GetAllBelow<RigidBody>())
        bodies.push_back({body, body->Velocity(), body->AngularVelocity()});
    for (const Handle<Kordyn::Wheel>& wheel : whole.GetAllBelow<Kordyn::Wheel>())
        wheels.push_back({wheel, std::exchange(wheel->angularVelocity, 0)});
    if (!drivetrain) return;
    gear = drivetrain->GearOnItsWay();
    engineSpin = drivetrain->engineAngularVelo;
    drivetrain->ComeToRest();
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
