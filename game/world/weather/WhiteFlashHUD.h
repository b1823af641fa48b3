#pragma once

#include "framework/ui/windows/HudWindow.h"

namespace Weather {

// The lightning: it hides as soon as it is shown, so all that is seen are its two transitions.
class WhiteFlashHUD final : public Nembrio::UI::HudWindow {
    DESCRIBED(WhiteFlashHUD)

protected:
    void OnShown() override;
};

} // namespace Weather
