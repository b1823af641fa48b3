#pragma once

#include "game/controls/SteeringInputs.h"
#include "game/controls/hud/Pedal.h"

namespace Nembrio::UI {
class Slider;
}

namespace Steering::UI {

// A pedal that takes its value from a slider, which springs back to 0. It stands on the slider's object, and
// keeps a pointer that slips off.
class SliderPedal : public Pedal {
    DESCRIBED(SliderPedal)

public:
    engine::Handle<Nembrio::UI::Slider> slider;

    void OnCreated() override;
    void OnPointerUp(engine::PointerEvent& e) override;
    void OnPointerEnter(engine::PointerEvent&) override {}
    void OnPointerExit(engine::PointerEvent&) override {}
    void OnDrag(engine::PointerEvent& e) override { fingers.Hold(e); }

protected:
    float PressedValue() const override;
    void Rest() override;

private:
    void OnValueChanged(float value);
};

// The part of the slider above 0.
class SliderThrottle : public SliderPedal {
    DESCRIBED(SliderThrottle)

public:
    SliderThrottle() { isAnimating = false; }

protected:
    float PressedValue() const override { return std::max(SliderPedal::PressedValue(), 0.f); }
};

// The part below 0, so that it can share a slider with the throttle.
class SliderBrake : public SliderPedal {
    DESCRIBED(SliderBrake)

protected:
    float PressedValue() const override { return std::max(-SliderPedal::PressedValue(), 0.f); }
};

// All of the slider.
class SliderSteering : public SliderPedal {
    DESCRIBED(SliderSteering)

public:
    SliderSteering() { isAnimating = false; }

protected:
    float PressedValue() const override { return BendSteer(SliderPedal::PressedValue()); }
};

} // namespace Steering::UI
