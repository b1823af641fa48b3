#include "game/screens/hud/UIGameplayButtonsHUD.h"

namespace Lotmark {

DESCRIBE(UIGameplayButtonsHUD) {
    c.Base<Nembrio::UI::HudWindow>()
        .FIELD(waypointsProgressDisplay)
        .FIELD(rewindButton)
        .METHOD(HideRewindButton);
}

void UIGameplayButtonsHUD::HideRewindButton() {
    if (rewindButton) rewindButton->SetActive(false);
}

} // namespace Lotmark
