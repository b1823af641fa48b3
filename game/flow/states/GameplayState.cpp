#include "game/flow/states/GameplayState.h"

#include "framework/core/logging/Log.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

DESCRIBE(GameplayState) {
    c.Base<Nembrio::States::State>();
}

void GameplayState::OnEntered(const engine::Ref<State>& previousState) {
    State::OnEntered(previousState);
    instance = this;
    lotmarkCamera = engine::Make<Cameras::LotmarkCamera>();
    lotmarkCamera->Initialize();
}

void GameplayState::OnExited(const engine::Ref<State>& nextState) {
    State::OnExited(nextState);
    if (!vehicle) return;
    std::exchange(vehicle, nullptr)->Object().Destroy();
    VehicleDestroyed.Raise();
}

void GameplayState::OnUnloaded() {
    State::OnUnloaded();
    engine::Clock::SetTimeScale(1);
    if (lotmarkCamera) std::exchange(lotmarkCamera, nullptr)->Deinitialize();
}

void GameplayState::OnVehicleLoaded(const engine::Handle<CompoundVehicle>& loaded) {
    if (!loaded) return Nembrio::Log::Warning("Vehicle is null. Won't invoke OnVehicleLoaded");
    vehicle = loaded;
    VehicleLoaded.Raise();
}

} // namespace Lotmark
