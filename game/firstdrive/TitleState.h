#pragma once

#include "game/flow/states/StartState.h"

namespace Lotmark::FirstDrive {

// The start state with the main menu as its screen.
class TitleState final : public StartState {
    DESCRIBED(TitleState)

protected:
    void OnEntered(const engine::Ref<State>& previousState) override;
};

} // namespace Lotmark::FirstDrive
