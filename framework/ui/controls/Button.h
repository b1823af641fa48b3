#pragma once

#include "framework/core/events/Event.h"
#include "framework/ui/controls/Selectable.h"

namespace Nembrio::UI {

// Does something when it is clicked, or confirmed with a key or the gamepad.
class Button : public Selectable {
    DESCRIBED(Button)

public:
    std::string trackingId; // told to the UI service with each press; empty: nothing is told
    Events::Event<> events; // run before Click
    engine::Event<Button&> Click;

    void Press(); // nothing unless it is usable

    void OnPointerClick(engine::PointerEvent& e) override;
    void OnSubmit(engine::UiEvent& e) override;

protected:
    virtual void OnClick();

private:
    engine::Routine ShowPress();
};

} // namespace Nembrio::UI
