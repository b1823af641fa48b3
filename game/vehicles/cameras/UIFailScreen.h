#pragma once

#include "framework/ui/windows/HudWindow.h"

namespace Nembrio::UI {
class Label;
}

namespace OrbitingFollowCamera {

// Says why the mission failed, while the camera drifts away.
class UIFailScreen : public Nembrio::UI::HudWindow {
    DESCRIBED(UIFailScreen)

public:
    static constexpr std::string_view WindowKey = "UIFailScreen";

    engine::Handle<Nembrio::UI::Label> localizedLabel;

    void SetText(std::string_view key);
};

} // namespace OrbitingFollowCamera
