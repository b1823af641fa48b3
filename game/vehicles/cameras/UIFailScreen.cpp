/*
 * Describes the failure window and hands the text's key to its label, which must be set.
 */
#include "game/vehicles/cameras/UIFailScreen.h"

#include "framework/ui/localization/Label.h"

namespace OrbitingFollowCamera {

DESCRIBE(UIFailScreen) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(localizedLabel);
}

void UIFailScreen::SetText(std::string_view key) {
    localizedLabel->SetText(key);
}

} // namespace OrbitingFollowCamera
