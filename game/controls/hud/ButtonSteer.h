#pragma once

#include "engine/ui/Image.h"
#include "game/controls/InputControll.h"
#include "game/controls/hud/HeldPointers.h"

namespace Steering::UI {

// Tells of presses, and of a held pointer that slides onto it or off it.
class SimpleButton : public engine::UiComponent, public engine::EventHandler {
    DESCRIBED(SimpleButton)

public:
    engine::Handle<engine::Image> image;
    engine::Ref<engine::Sprite> buttonUp;
    engine::Ref<engine::Sprite> butonDown;

    engine::Event<const engine::PointerEvent&> pointerDown; // pressed or entered
    engine::Event<const engine::PointerEvent&> pointerUp;   // released or left

    void SetButtonDownImage() { SetButtonSprite(butonDown); }
    void SetButtonUpImage() { SetButtonSprite(buttonUp); }
    void SetButtonSprite(const engine::Ref<engine::Sprite>& sprite);

    void OnPointerDown(engine::PointerEvent& e) override { pointerDown.Raise(e); }
    void OnPointerUp(engine::PointerEvent& e) override { pointerUp.Raise(e); }
    void OnPointerEnter(engine::PointerEvent& e) override { pointerDown.Raise(e); }
    void OnPointerExit(engine::PointerEvent& e) override { pointerUp.Raise(e); }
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
    void HandleButtonDown(const engine::PointerEvent& e);
    void HandleButtonUp(const engine::PointerEvent& e);
    void Steer();

    float targetValue = 0;
    HeldPointers fingers; // on either button
};

} // namespace Steering::UI
