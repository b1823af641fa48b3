/*
 * Turns clicks and confirmations into one guarded press, which starts a rest and then runs the
 * handlers.
 */
#include "framework/ui/controls/Button.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(Button) {
    c.Base<Selectable>();
    c.FIELD(restSeconds).FIELD(trackingId).FIELD(events);
    c.METHOD(Press);
}

void Button::OnEnabled() {
    Selectable::OnEnabled();
    Rest();
}

// The rest starts before the handlers run. With restSeconds at 0.3, a press at 10.0 shuts out
// others until 10.3.
void Button::Press() {
    if (!IsUsable() || IsResting()) return;
    Rest();
    WithClick([this] {
        events.Execute();
        if (!IsDestroyed()) OnClick();
    });
}

void Button::OnClick() {
    std::string id = trackingId; // a handler may destroy the button
    Click.Raise(*this);

    if (!id.empty() && Core::UI()) Core::UI()->ButtonWasClicked(id);
}

void Button::OnPointerClick(PointerEvent& e) {
    Selectable::OnPointerClick(e);
    if (e.button == PointerButton::Left) Press();
}

void Button::OnSubmit(UiEvent&) {
    // Asked before Press, which starts a rest itself and would make every press look ignored.
    if (IsResting()) return;
    Press();
    if (IsUsable()) Start(ShowPress());
}

// A key has no pressed state that lasts, so it is played.
Routine Button::ShowPress() {
    ShowState(SelectionState::Pressed, false);
    co_await RealSeconds(Colors().fadeSeconds);
    // The state is read after the wait, as it may have changed meanwhile.
    ShowState(State(), false);
}

} // namespace Nembrio::UI
