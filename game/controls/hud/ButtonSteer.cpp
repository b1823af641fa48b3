#include "game/controls/hud/ButtonSteer.h"

namespace Steering::UI {

using namespace engine;

DESCRIBE(SimpleButton) {
    c.Base<UiComponent>().FIELD(image).FIELD(buttonUp).FIELD(butonDown);
}

void SimpleButton::SetButtonSprite(const Ref<Sprite>& sprite) {
    if (image && sprite) image->SetSprite(sprite);
}

DESCRIBE(ButtonSteer) {
    c.Base<InputControllBase>().FIELD(leftButton).FIELD(rightButton);
}

void ButtonSteer::OnCreated() {
    InputControl::OnCreated();
    InitializeButton(leftButton, -1);
    InitializeButton(rightButton, 1);
}

void ButtonSteer::InitializeButton(const Handle<SimpleButton>& button, float direction) {
    if (!button) return;
    button->pointerDown.Add(this, [this, direction](bool pressed) { HandleButtonDown(pressed, direction); });
    button->pointerUp.Add(this, &ButtonSteer::HandleButtonUp);
}

void ButtonSteer::Rest() {
    InputControl::Rest();
    HandleButtonUp(true);
}

void ButtonSteer::HandleButtonDown(bool pressed, float direction) {
    if (!IsActive()) return;
    isPressed = isPressed || pressed;
    if (isPressed) Steer(direction);
}

void ButtonSteer::HandleButtonUp(bool up) {
    if (up) isPressed = false;
    Steer(0);
}

void ButtonSteer::Steer(float direction) {
    targetValue = direction;
    for (const auto& [button, isDown] :
         {std::pair(leftButton, direction < 0), {rightButton, direction > 0}}) {
        if (!button) continue;
        if (isDown)
            button->SetButtonDownImage();
        else
            button->SetButtonUpImage();
    }
}

} // namespace Steering::UI
