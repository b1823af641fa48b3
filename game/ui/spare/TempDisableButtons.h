#pragma once

#include "framework/ui/controls/Button.h"

namespace Lotmark {

// Locks buttons for a moment, so that one press is not taken for two.
class TempDisableButtons final : public engine::Component {
    DESCRIBED(TempDisableButtons)

public:
    float DelayBeforeEnabledAgain = 0.25f; // seconds of game time
    std::vector<engine::Handle<Nembrio::UI::Button>> buttons;

    void Run();

private:
    void SetInteractable(bool on);

    engine::RunningRoutine waiting;
};

} // namespace Lotmark
