#pragma once

#include "game/flow/states/GameplayState.h"

namespace Lotmark::FirstDrive {

// Gameplay with a dial and a pause.
class DriveState final : public GameplayState {
    DESCRIBED(DriveState)

public:
    void ProcessBackRequest() override; // pauses, or goes on

protected:
    void OnEntered(const engine::Ref<State>& previousState) override;
    void OnExited(const engine::Ref<State>& nextState) override;

private:
    void FitCar();

    engine::Subscription fitting;
};

} // namespace Lotmark::FirstDrive
