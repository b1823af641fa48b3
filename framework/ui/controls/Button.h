#pragma once

#include "engine/base/Clock.h"
#include "framework/core/events/Event.h"
#include "framework/ui/controls/Selectable.h"

namespace Nembrio::UI {

// Does something when it is clicked, or confirmed with a key or the gamepad.
class Button : public Selectable {
    DESCRIBED(Button)

public:
    // For so long after it has appeared, and after each press, it hears none: the second of a double click
    // was meant for what stood here before.
    float restSeconds = 0;
    std::string trackingId; // told to the UI service with each press; empty: nothing is told
    Events::Event<> events; // run before Click
    engine::Event<Button&> Click;

    void Press(); // nothing unless it is usable and rested
    void Rest() { restEnd = engine::Clock::RealTime() + restSeconds; }
    bool IsResting() const { return engine::Clock::RealTime() < restEnd; }

    void OnEnabled() override;
    void OnPointerClick(engine::PointerEvent& e) override;
    void OnSubmit(engine::UiEvent& e) override;

protected:
    virtual void OnClick();

private:
    engine::Routine ShowPress();

    double restEnd = 0; // on the real clock
};

} // namespace Nembrio::UI
