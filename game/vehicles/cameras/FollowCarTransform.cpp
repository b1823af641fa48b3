/*
 * Copies the pose of the player's car to this object every frame. The car is taken on creation if
 * there is one, and again whenever VehicleLoaded is raised.
 */
#include "game/vehicles/cameras/FollowCarTransform.h"

#include "game/common/GameplayEvents.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(FollowCarTransform) {
    c.Base<Component>();
}

void FollowCarTransform::OnCreated() {
    GameplayEvents::VehicleLoaded.Add(this, &FollowCarTransform::OnVehicleLoaded);
    TakeCar();
}

void FollowCarTransform::OnFrame() {
    if (carToFollow) Transform().SetPose(carToFollow->Position(), carToFollow->Rotation());
}

void FollowCarTransform::OnVehicleLoaded() {
    // If the event comes before the vehicle can be had, an active object starts a routine that
    // asks again every half second until TakeCar succeeds.
    if (!TakeCar() && Object().IsActive()) Start(WaitForCarToFollow());
}

Routine FollowCarTransform::WaitForCarToFollow() {
    while (!TakeCar()) co_await Seconds(0.5);
}

bool FollowCarTransform::TakeCar() {
    if (!PlayersCar::Vehicle()) return false;
    carToFollow = &PlayersCar::Vehicle()->Transform();
    onTargetSetted.Raise();
    return true;
}

} // namespace Lotmark
