#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

// A button of an outside screen, pressed by pointer or keys.
class OutsideButton final : public Selectable {
    DESCRIBED(OutsideButton)

public:
    void SetCaption(std::string caption); // on the first text below it

    void OnPointerClick(PointerEvent& e) override;
    void OnSubmit(UiEvent& e) override;
    void OnUpdateSelected(UiEvent& e) override;

    Event<> clicked;
};

} // namespace engine
