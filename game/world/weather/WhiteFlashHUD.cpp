/*
 * Starts hiding the window right after the base class has handled its showing.
 */
#include "game/world/weather/WhiteFlashHUD.h"

namespace Weather {

DESCRIBE(WhiteFlashHUD) {
    c.Base<Nembrio::UI::HudWindow>();
}

void WhiteFlashHUD::OnShown() {
    HudWindow::OnShown();
    Hide();
}

} // namespace Weather
