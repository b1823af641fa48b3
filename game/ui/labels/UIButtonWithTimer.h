#pragma once

#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

// Labels a button with the time that is left, or with a number when none is.
class UIButtonWithTimer : public engine::Component {
    DESCRIBED(UIButtonWithTimer)

public:
    bool Interactable() const { return button->IsInteractableSelf(); }
    void SetInteractable(bool on) { button->SetInteractable(on); }
    void UpdateTimer(float seconds, int parameter);

    std::string baseLocalKey;   // its text takes the parameter
    std::string inTimeLocalKey; // its text takes minutes and seconds: 1:15
    engine::Handle<Nembrio::UI::Button> button;
    engine::Handle<Nembrio::UI::Label> label;
};

} // namespace Lotmark
