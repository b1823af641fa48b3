#include "game/flow/states/GameplayState.h"

#include "framework/core/logging/Log.h"
#include "game/garage/scene/GarageModule.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GameplayState) {
    c.Base<Nembrio::States::State>();
}

void GameplayState::OnEntered(const Ref<State>& previousState) {
    State::OnEntered(previousState);
    instance = this;
    lotmarkCamera = Make<Cameras::LotmarkCamera>();
    lotmarkCamera->Initialize();
}

void GameplayState::OnExited(const Ref<State>& nextState) {
    State::OnExited(nextState);
    if (!vehicle) return;
    std::exchange(vehicle, nullptr)->Object().Destroy();
    VehicleDestroyed.Raise();
}

void GameplayState::OnUnloaded() {
    State::OnUnloaded();
    Clock::SetTimeScale(1);
    if (lotmarkCamera) std::exchange(lotmarkCamera, nullptr)->Deinitialize();
}

std::string GameplayState::MissionCarType() const {
    return Garage::GarageModule::config->LastSelectedVehicle();
}

void GameplayState::OnVehicleLoaded(const Handle<CompoundVehicle>& loaded) {
    if (!loaded) return Nembrio::Log::Warning("Vehicle is null. Won't invoke OnVehicleLoaded");
    vehicle = loaded;
    vehicle->HandToPlayer();
    VehicleLoaded.Raise();
}

} // namespace Lotmark
