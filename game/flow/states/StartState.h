#pragma once

#include "framework/ui/states/State.h"

namespace Lotmark {

// The state of the start screen. Here the player hears of a damaged save, and is asked for consent.
class StartState : public Nembrio::States::State {
    DESCRIBED(StartState)

protected:
    void OnCreated() override;
    void OnEntered(const engine::Ref<State>& previousState) override;

private:
    void CheckIdfa();
};

} // namespace Lotmark
