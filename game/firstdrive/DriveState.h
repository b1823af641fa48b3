#pragma once

#include "game/flow/states/GameplayState.h"

namespace Lotmark::FirstDrive {

// Gameplay with the test ground as its level, and the car that stands there as the player's.
class DriveState final : public GameplayState {
    DESCRIBED(DriveState)

public:
    void ProcessBackRequest() override; // pauses, or goes on

protected:
    void OnEntered(const engine::Ref<State>& previousState) override;
    void OnExited(const engine::Ref<State>& nextState) override;
};

} // namespace Lotmark::FirstDrive
