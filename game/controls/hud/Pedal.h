#pragma once

#include "engine/ui/Image.h"
#include "game/controls/InputControll.h"
#include "game/controls/hud/HeldPointers.h"

namespace Steering::UI {

// Gives 1 while a pointer presses it, and else 0. One may slide from pedal to pedal. Its key makes it
// throttle, brake or handbrake.
class Pedal : public InputControl<float>, public engine::EventHandler {
    DESCRIBED(Pedal)

public:
    bool isAnimating = true;                        // it is squeezed while pressed
    float animationSpeedModifier = 2;               // per second
    float animationScale = 0.7f;                    // of its height, when fully squeezed
    engine::Handle<engine::RectTransform> squeezed; // below it, so that no finger slips off; none: itself
    engine::Handle<engine::Image> image;            // none: that on its object
    engine::Ref<engine::Sprite> pedalUp;
    engine::Ref<engine::Sprite> pedalDown;

    void OnCreated() override;
    void OnFrame() override;
    void OnPointerDown(engine::PointerEvent& e) override;
    void OnPointerUp(engine::PointerEvent& e) override;
    void OnPointerEnter(engine::PointerEvent& e) override;
    void OnPointerExit(engine::PointerEvent& e) override;

protected:
    virtual float PressedValue() const { return 1; }
    void Press();
    void Rest() override;

    HeldPointers fingers;

private:
    void Squeeze(float share);
    void ShowSprite(const engine::Ref<engine::Sprite>& sprite);

    float targetValue = 0;
    float animateValue = 0; // trails it
    float startHeight = 1;  // of its scale
};

} // namespace Steering::UI
