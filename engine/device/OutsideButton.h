#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

// A button of an outside screen, pressed by pointer or keys.
class OutsideButton : public Selectable {
    DESCRIBED(OutsideButton)

public:
    void SetCaption(std::string caption); // on the first text below it

    void OnPointerClick(PointerEvent& e) override;
    void OnSubmit(UiEvent& e) override;
    void OnUpdateSelected(UiEvent& e) override;

    Event<> clicked;
    Handle<Graphic> selectionMark; // seen while keys or gamepad act on this button; may be none

protected:
    void ShowState(SelectionState state, bool atOnce) override;

private:
    void ShowMark();
};

} // namespace engine
