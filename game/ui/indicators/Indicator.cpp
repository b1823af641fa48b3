/*
 * Keeps a count and shows it through a label, an image and an effect. SetValue updates all three,
 * and enabling or disabling the component starts or stops the effect for the count it already has.
 */
#include "game/ui/indicators/Indicator.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Indicator) {
    c.Base<Component>().FIELD(label).FIELD(image).FIELD(tresholdToAnimate).FIELD(value).FIELD(effect);
    c.METHOD(Animate).METHOD(StopAnimate);
}

void Indicator::OnCreated() {
    if (value > 0) SetValue(value);
}

void Indicator::OnEnabled() {
    // The search runs only while no effect is set, so one chosen in the template wins.
    if (!effect) effect = GetBelow<Nembrio::Effects::Effect>(true);
    if (value > 0) Animate();
}

void Indicator::OnDisabled() {
    if (effect && effect->State() != Nembrio::Effects::EffectState::Idle) StopAnimate();
}

void Indicator::SetValue(int count) {
    value = count;
    if (label) label->SetEnabled(value > 0);
    if (image) image->SetEnabled(value > 0);
    if (value < 1) return;
    if (label) label->SetContent(value);
    Animate();
}

void Indicator::Animate() {
    // With a threshold of 3, counts of 1 and 2 stop the effect and 3 plays it.
    if (value < tresholdToAnimate) return StopAnimate();
    if (effect && effect->IsEnabled() && effect->Object().IsActive()) effect->Play();
}

void Indicator::StopAnimate() {
    if (!effect) return;
    effect->Stop();
    effect->ResetEffect();
}

} // namespace Lotmark
