#pragma once

#include "framework/ui/states/State.h"

namespace Lotmark {

// The state of the garages, through which every way to the wheel leads.
class MenuState final : public Nembrio::States::State {
    DESCRIBED(MenuState)

public:
    void ProcessBackRequest() override;

protected:
    void BecameActive(const engine::Ref<State>& previousActiveState) override;
    engine::Routine ProcessUnload(engine::Ref<State> loadedState) override;
};

} // namespace Lotmark
