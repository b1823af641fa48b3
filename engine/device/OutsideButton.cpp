/*
 * A button for outside screens that works with pointer, keys and gamepad, and shows a mark while
 * it is selected without a pointer. Clicks and submits both end in the clicked event. Normally the
 * dispatcher moves the selection and submits, but while text is being edited the selected button
 * reads the typed keys itself in OnUpdateSelected.
 */
#include "engine/device/OutsideButton.h"

#include "engine/input/Input.h"
#include "engine/input/Strokes.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/TextElement.h"

namespace engine {

DESCRIBE(OutsideButton) {
    c.Name("OutsideButton").Base<Selectable>();
    c.FIELD(selectionMark);
}

namespace {

// A control of the game may lie nearer than the screen's own. Then their order decides.
Handle<Selectable> WithinScreen(Selectable& from, Handle<Selectable> nearest, int step) {
    Handle<Canvas> screen = from.GetAbove<Canvas>();
    // Without a neighbour or a canvas there is nothing to correct, and a neighbour on the same
    // screen is right already.
    if (!nearest || !screen || nearest->Object().IsBelow(screen->Object())) return nearest;
    std::vector<Handle<Selectable>> controls = screen->Object().GetAllBelow<Selectable>();
    // Step is -1 for left and up, 1 for right and down. From the second of three controls, 1 leads
    // to index 2; from the third it leads to 3, which is past the end, so the selection stays.
    std::ptrdiff_t index = std::ranges::find(controls, Handle<Selectable>(&from)) - controls.begin() + step;
    return index >= 0 && index < std::ssize(controls) ? controls[index] : nullptr;
}

} // namespace

void OutsideButton::SetCaption(std::string caption) {
    GetBelow<TextElement>()->SetText(std::move(caption));
}

void OutsideButton::ShowState(SelectionState state, bool atOnce) {
    Selectable::ShowState(state, atOnce);
    // The mark depends on the selection and the last device, which the state alone doesn't tell.
    ShowMark();
}

void OutsideButton::ShowMark() {
    if (!selectionMark) return;
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    // With mouse or finger the player sees where they point, so the mark shows only for other
    // devices.
    bool isPointer = input.LastDevice() == InputDevice::Mouse || input.LastDevice() == InputDevice::Finger;
    bool isMarked = !isPointer && dispatcher && dispatcher->Selected().Get() == &Object();
    selectionMark->CrossFadeAlpha(isMarked ? 1 : 0, 0);
}

void OutsideButton::OnPointerClick(PointerEvent& e) {
    if (e.button == PointerButton::Left && IsInteractable()) clicked.Raise();
}

void OutsideButton::OnSubmit(UiEvent&) {
    if (IsInteractable()) clicked.Raise();
}

// While the keys are kept from the game, the dispatcher doesn't see them either.
void OutsideButton::OnUpdateSelected(UiEvent& e) {
    ShowMark(); // the device may be another one by now
    // Otherwise the dispatcher handles the keys, and one press would act twice.
    if (!input.IsEditingText()) return;
    e.isUsed = true;
    // Submitting comes before moving: if an arrow was typed in the same frame, it is ignored.
    if (WasTyped(Key::Return) || WasTyped(Key::KeypadEnter)) return OnSubmit(e);
    for (const TypedKey& typed : std::vector(input.TypedKeys().begin(), input.TypedKeys().end())) {
        Handle<Selectable> next;
        switch (typed.key) {
        case Key::Left: next = WithinScreen(*this, FindLeft(), -1); break;
        case Key::Right: next = WithinScreen(*this, FindRight(), 1); break;
        case Key::Up: next = WithinScreen(*this, FindUp(), -1); break;
        case Key::Down: next = WithinScreen(*this, FindDown(), 1); break;
        default: break;
        }
        // Ends at the first key that finds a control, because the remaining keys would still be
        // judged from this button and not from the new one.
        if (next) return next->Select();
    }
}

} // namespace engine
