#include "game/ui/spare/TempDisableButtons.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TempDisableButtons) {
    c.Base<Component>().FIELD(DelayBeforeEnabledAgain).FIELD(buttons).METHOD(Run);
}

// The wait is no routine of this component: a press that hides the window would leave them locked for good.
void TempDisableButtons::Run() {
    SetInteractable(false);
    waiting.Stop();
    waiting = After(DelayBeforeEnabledAgain, {this, [this] { SetInteractable(true); }});
}

void TempDisableButtons::SetInteractable(bool on) {
    for (const Handle<Nembrio::UI::Button>& button : buttons) {
        if (button) button->SetInteractable(on);
    }
}

} // namespace Lotmark
