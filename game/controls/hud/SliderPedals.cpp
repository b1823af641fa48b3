#include "game/controls/hud/SliderPedals.h"

#include "framework/ui/controls/Slider.h"

namespace Steering::UI {

using namespace engine;

DESCRIBE(SliderPedal) {
    c.Base<Pedal>().FIELD(slider);
}

DESCRIBE(SliderThrottle) {
    c.Base<SliderPedal>();
}

DESCRIBE(SliderBrake) {
    c.Base<SliderPedal>();
}

DESCRIBE(SliderSteering) {
    c.Base<SliderPedal>();
}

void SliderPedal::OnCreated() {
    Pedal::OnCreated();
    slider->ValueChanged.Add(this, &SliderPedal::OnValueChanged);
}

float SliderPedal::PressedValue() const {
    return slider->Value();
}

// The slider goes back to the finger that still holds it.
void SliderPedal::OnPointerUp(PointerEvent& e) {
    Pedal::OnPointerUp(e);
    if (!fingers) return;
    PointerEvent last = fingers.Last();
    slider->OnDrag(last);
}

// While it is off, the slider stays in the middle.
void SliderPedal::OnValueChanged(float) {
    if (IsActive())
        Press();
    else
        slider->Set(0, false);
}

void SliderPedal::Rest() {
    if (slider) slider->Set(0, false);
    Pedal::Rest();
}

} // namespace Steering::UI
