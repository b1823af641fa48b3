/*
 * Makes a steering value of -1, 0 or 1 from the fingers on two buttons. Presses and releases only
 * update the held fingers; Steer then works out the target and both images afresh, and OnFrame
 * writes the target to the value.
 */
#include "game/controls/hud/ButtonSteer.h"

namespace Steering::UI {

using namespace engine;

DESCRIBE(SimpleButton) {
    c.Base<UiComponent>().FIELD(image).FIELD(buttonUp).FIELD(butonDown);
}

void SimpleButton::SetButtonSprite(const Ref<Sprite>& sprite) {
    // A missing sprite leaves the present image in place.
    if (image && sprite) image->SetSprite(sprite);
}

DESCRIBE(ButtonSteer) {
    c.Base<InputControllBase>().FIELD(leftButton).FIELD(rightButton);
}

void ButtonSteer::OnCreated() {
    InputControl::OnCreated();
    for (const Handle<SimpleButton>& button : {leftButton, rightButton}) {
        if (!button) continue;
        button->pointerDown.Add(this, &ButtonSteer::HandleButtonDown);
        button->pointerUp.Add(this, &ButtonSteer::HandleButtonUp);
    }
}

void ButtonSteer::Rest() {
    InputControl::Rest();
    fingers.Clear();
    Steer();
}

// One that slides onto a button counts only if it was pressed on one of them.
void ButtonSteer::HandleButtonDown(const PointerEvent& e) {
    if (!IsActive() || !e.pressed || !e.pressed->IsBelow(Object())) return;
    fingers.Hold(e);
    Steer();
}

// Drops the finger by its id, so a slide works only if the exit from one button is raised before
// the entry to the other.
void ButtonSteer::HandleButtonUp(const PointerEvent& e) {
    fingers.LetGo(e);
    Steer();
}

void ButtonSteer::Steer() {
    auto isOn = [this](const Handle<SimpleButton>& button) {
        return button && fingers && fingers.Last().hit && fingers.Last().hit->IsBelow(button->Object());
    };
    // With left held and right pressed after it, this gives 1; when the right finger lifts, the
    // left one counts again and gives -1.
    targetValue = isOn(leftButton) ? -1.f : isOn(rightButton) ? 1.f : 0.f;
    for (const Handle<SimpleButton>& button : {leftButton, rightButton}) {
        if (!button) continue;
        if (isOn(button))
            button->SetButtonDownImage();
        else
            button->SetButtonUpImage();
    }
}

} // namespace Steering::UI
