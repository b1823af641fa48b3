/*
 * Turns held pointers into a target value that is passed on in each frame, and lets the picture
 * follow. The squeeze is only for the eye: it trails the target while the value itself jumps at
 * once. The pedal rests when the last finger has gone, or when Rest is called from elsewhere.
 */
#include "game/controls/hud/Pedal.h"

namespace Steering::UI {

using namespace engine;

DESCRIBE(Pedal) {
    c.Base<InputControllBase>().FIELD(isAnimating).FIELD(animationSpeedModifier).FIELD(animationScale);
    c.FIELD(squeezed).FIELD(image).FIELD(pedalUp).FIELD(pedalDown);
}

void Pedal::OnCreated() {
    if (!squeezed) squeezed = &Rect();
    // Kept without its sign, which Squeeze takes from the current scale, so a mirrored element
    // stays mirrored.
    startHeight = std::abs(squeezed->LocalScale().y);
    if (!image) image = Get<Image>();
    InputControl::OnCreated();
}

void Pedal::OnFrame() {
    if (isAnimating && std::abs(animateValue - targetValue) > 0.02f)
        Squeeze(Lerp(animateValue, targetValue, Clock::UnscaledFrameTime() * animationSpeedModifier));
    SetValue(targetValue);
}

void Pedal::OnPointerDown(PointerEvent& e) {
    if (e.button != PointerButton::Left) return;
    fingers.Hold(e);
    Press();
}

void Pedal::OnPointerUp(PointerEvent& e) {
    fingers.LetGo(e);
    if (!fingers) Rest();
}

// Only a held pointer enters and leaves. One that works something else just passes. Nothing has taken a press
// that only now begins, or that lay on a pedal under the lock.
void Pedal::OnPointerEnter(PointerEvent& e) {
    if (!e.dragged && (!e.pressed || e.pressed->GetAbove<Pedal>(true))) Pedal::OnPointerDown(e);
}

void Pedal::OnPointerExit(PointerEvent& e) {
    fingers.LetGo(e);
    if (!fingers) Pedal::Rest();
}

void Pedal::Press() {
    targetValue = PressedValue();
    ShowSprite(pedalDown);
}

void Pedal::Rest() {
    InputControl::Rest();
    fingers.Clear();
    targetValue = 0;
    ShowSprite(pedalUp);
    // Only pressing is eased; a release shows at full height at once.
    if (animateValue != 0) Squeeze(0);
}

void Pedal::Squeeze(float share) {
    animateValue = share;
    // With a startHeight of 1, an animationScale of 0.7 and a share of 0.5, the height is 0.85.
    float height = startHeight * Lerp(1.f, animationScale, share);
    engine::Transform& moved = *squeezed;
    moved.SetLocalScale(SpaceAxis::Y, std::copysign(height, moved.LocalScale().y));
}

void Pedal::ShowSprite(const Ref<Sprite>& sprite) {
    if (image && sprite) image->SetSprite(sprite);
}

} // namespace Steering::UI
