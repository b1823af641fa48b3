/*
 * Fills the texts and buttons of outside screens and keeps a control selected for the keys. The
 * forms of SetButton build on one another: the name finds the object, the caption is set, and the
 * innermost one connects the click.
 */
#include "engine/device/DialogScreen.h"

#include "engine/input/Strokes.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/TextElement.h"

namespace engine {

bool DialogScreen::EscapeWasTyped() {
    return WasTyped(Key::Escape);
}

void DialogScreen::SetText(std::string_view name, std::string text) {
    // The screen must have an object of this name with a TextElement, as the result of the search
    // is used unchecked.
    Root().FindBelow(name)->Get<TextElement>()->SetText(std::move(text));
}

Handle<OutsideButton> DialogScreen::SetButton(const Handle<SceneObject>& object,
                                              std::function<void()> clicked) {
    Handle<OutsideButton> button = object->Get<OutsideButton>();
    // The subscription is kept with the screen. Nothing here takes an earlier one back, so a
    // second call for the same button adds another action.
    subscriptions.push_back(button->clicked.Add(std::move(clicked)));
    return button;
}

Handle<OutsideButton> DialogScreen::SetButton(const Handle<SceneObject>& object, std::string caption,
                                              std::function<void()> clicked) {
    Handle<OutsideButton> button = SetButton(object, std::move(clicked));
    button->SetCaption(std::move(caption));
    return button;
}

Handle<OutsideButton> DialogScreen::SetButton(std::string_view name, std::string caption,
                                              std::function<void()> clicked) {
    return SetButton(Root().FindBelow(name), std::move(caption), std::move(clicked));
}

void DialogScreen::KeepSelected(const Handle<Selectable>& control) {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (!dispatcher) return;
    // A selection that is still active stays, even if it is another control. This looks only at
    // the moment of the call, so a screen has to call it again after hiding a button.
    Handle<SceneObject> selected = dispatcher->Selected();
    if (!selected || !selected->IsActive()) control->Select();
}

} // namespace engine
