#pragma once

#include "framework/ui/windows/HudWindow.h"

namespace Lotmark {

// A text over the game that can be shown and hidden by its class.
class UITextPopup final : public Nembrio::UI::HudWindow {
    DESCRIBED(UITextPopup)
};

} // namespace Lotmark
