#pragma once

#include "engine/ui/Selectable.h"

namespace Nembrio::UI {

// Base of the framework's controls: a click on one also brings its window to the front.
class Selectable : public engine::Selectable {
    DESCRIBED(Selectable)

public:
    engine::Handle<engine::Graphic> selectionMark; // seen while the keys act on this control; may be none
    bool clicks = false; // a press is heard, unless what it does plays a sound of its own

    bool IsUsable() const { return IsActive() && IsInteractable(); }

    void OnPointerClick(engine::PointerEvent& e) override;

protected:
    void ShowState(engine::SelectionState state, bool atOnce) override;
    void WithClick(const std::function<void()>& press) const; // the press may destroy the control
};

} // namespace Nembrio::UI
