/*
 * Locks a car's physics for a list of holders and unlocks it when the list is empty. Hold() starts
 * two subscriptions: one looks for dead holders on each update, the other locks the car that
 * stands there after a VehicleLoaded event. Release() and the update both go through
 * DropDeadHolders(), which frees the car once nobody is left.
 */
#include "game/flow/states/CarLock.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/GameplayEvents.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CarLock) {
    c.Base<Described>();
}

void CarLock::Hold(Holder holder, Handle<CompoundVehicle> vehicle) {
    // A holder counts once however often it asks, so one Release() is enough.
    if (std::ranges::count(holders, holder) == 0) holders.push_back(holder);
    watching = Core::TarselHost()->Update.Add({this, &CarLock::DropDeadHolders});
    // After a lost room another car stands in its place.
    following = GameplayEvents::VehicleLoaded.Add({this, [this] { Lock(PlayersCar::Vehicle()); }});
    Lock(vehicle);
}

void CarLock::Lock(Handle<CompoundVehicle> vehicle) {
    locked = vehicle;
    locked->LockPhysics();
}

void CarLock::Release(Holder holder) {
    std::erase(holders, holder);
    DropDeadHolders();
}

void CarLock::DropDeadHolders() {
    std::erase_if(holders, [](const Holder& holder) { return !holder; });
    if (holders.empty()) ReleaseAll();
}

void CarLock::ReleaseAll() {
    holders.clear();
    watching.End();
    following.End();
    if (Handle<CompoundVehicle> vehicle = std::exchange(locked, nullptr)) vehicle->UnlockPhysics();
}

} // namespace Lotmark
