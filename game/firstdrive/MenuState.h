#pragma once

#include "framework/ui/states/State.h"

namespace Lotmark::FirstDrive {

// The state in which the game begins.
class MenuState final : public Nembrio::States::State {
    DESCRIBED(MenuState)

protected:
    void OnActivated(const engine::Ref<State>& previousActiveState) override;
};

} // namespace Lotmark::FirstDrive
