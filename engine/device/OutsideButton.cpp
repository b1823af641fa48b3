#include "engine/device/OutsideButton.h"

#include "engine/input/Input.h"
#include "engine/ui/TextElement.h"

namespace engine {

DESCRIBE(OutsideButton) {
    c.Name("OutsideButton").Base<Selectable>();
}

void OutsideButton::SetCaption(std::string caption) {
    GetBelow<TextElement>()->SetText(std::move(caption));
}

void OutsideButton::OnPointerClick(PointerEvent& e) {
    if (e.button == PointerButton::Left && IsInteractable()) clicked.Raise();
}

void OutsideButton::OnSubmit(UiEvent&) {
    if (IsInteractable()) clicked.Raise();
}

// While the keys are kept from the game, the dispatcher doesn't see them either.
void OutsideButton::OnUpdateSelected(UiEvent& e) {
    if (!input.IsEditingText()) return;
    e.isUsed = true;
    for (const TypedKey& typed : std::vector(input.TypedKeys().begin(), input.TypedKeys().end())) {
        Handle<Selectable> next;
        switch (typed.key) {
        case Key::Return:
        case Key::KeypadEnter: return OnSubmit(e);
        case Key::Left: next = FindLeft(); break;
        case Key::Right: next = FindRight(); break;
        case Key::Up: next = FindUp(); break;
        case Key::Down: next = FindDown(); break;
        default: break;
        }
        if (next) return next->Select();
    }
}

} // namespace engine
