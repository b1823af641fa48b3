/*
 * Measures speed at each physics step and chooses between the player's shared properties and
 * private ones.
 */
#include "game/vehicles/entities/PoweredVehicle.h"

#include "game/vehicles/physics/DrivingProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PoweredVehicle) {
    c.Base<Vehicle>();
}

void PoweredVehicle::OnCreated() {
    Vehicle::OnCreated();
    BindProperties();
}

void PoweredVehicle::HandToPlayer(const Ref<Kordyn::InstalledParts>& parts) {
    // Set before BindProperties, which reads it. The event comes last, so its listeners find the
    // shared properties.
    if (std::exchange(isPlayers, true)) return;
    BindProperties();
    HandedToPlayer.Raise(parts);
}

void PoweredVehicle::BindProperties() {
    CanDrive = isPlayers ? Kordyn::DrivingProperties::CanDrive() : Make<Nembrio::SmartProperty<bool>>();
    CanDrive->SetValue(true);
}

void PoweredVehicle::OnPhysicsStep() {
    velocity = Body()->Velocity().Length();
    // Signed, and along the nose only: sliding sideways at 20 m/s gives 0 here but 20 in velocity.
    drivingDirection = Dot(Transform().Forward(), Body()->Velocity());
}

} // namespace Lotmark
