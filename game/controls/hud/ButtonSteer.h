#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/Image.h"
#include "game/controls/InputControll.h"

namespace Steering::UI {

// Tells of presses, and of a held pointer that slides onto it or off it.
class SimpleButton : public engine::UiComponent, public engine::EventHandler {
    DESCRIBED(SimpleButton)

public:
    engine::Handle<engine::Image> image;
    engine::Ref<engine::Sprite> buttonUp;
    engine::Ref<engine::Sprite> butonDown;

    engine::Event<bool> pointerDown; // true: pressed; false: entered
    engine::Event<bool> pointerUp;   // true: released; false: left

    void SetButtonDownImage() { SetButtonSprite(butonDown); }
    void SetButtonUpImage() { SetButtonSprite(buttonUp); }
    void SetButtonSprite(const engine::Ref<engine::Sprite>& sprite);

    void OnPointerDown(engine::PointerEvent&) override { pointerDown.Raise(true); }
    void OnPointerUp(engine::PointerEvent&) override { pointerUp.Raise(true); }
    void OnPointerEnter(engine::PointerEvent&) override { pointerDown.Raise(false); }
    void OnPointerExit(engine::PointerEvent&) override { pointerUp.Raise(false); }
};

// Two buttons that steer fully left and right. A finger may slide from one to the other.
class ButtonSteer : public InputControl<float> {
    DESCRIBED(ButtonSteer)

public:
    engine::Handle<SimpleButton> leftButton;
    engine::Handle<SimpleButton> rightButton;

    void OnCreated() override;
    void OnFrame() override { SetValue(targetValue); }

protected:
    void Rest() override;

private:
    void InitializeButton(const engine::Handle<SimpleButton>& button, float direction);
    void HandleButtonDown(bool pressed, float direction);
    void HandleButtonUp(bool up);
    void Steer(float direction);

    float targetValue = 0;
    bool isPressed = false;
};

} // namespace Steering::UI
