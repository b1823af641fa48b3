/*
 * Publishes the entered gameplay state and the player's car, and announces the car's arrival.
 */
#include "game/flow/GameplayState.h"

#include "framework/core/logging/Log.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

DESCRIBE(GameplayState) {}

void GameplayState::OnEntered() {
    instance = this;
}

void GameplayState::OnVehicleLoaded(const engine::Handle<CompoundVehicle>& loaded) {
    if (!loaded) return Nembrio::Log::Warning("Vehicle is null. Won't invoke OnVehicleLoaded");
    // Stored before the event, because handlers fetch the car through Vehicle.
    vehicle = loaded;
    VehicleLoaded.Raise();
}

} // namespace Lotmark
