#pragma once

#include "game/flow/states/GameplayState.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark {

// While it lives, this is the player's vehicle; there is no level, and no camera follows it.
class BareGameplay : public GameplayState {
public:
    explicit BareGameplay(const engine::Handle<CompoundVehicle>& vehicle) {
        OnEntered(nullptr);
        LotmarkCamera()->Deinitialize();
        OnVehicleLoaded(vehicle);
    }
};

} // namespace Lotmark
