#pragma once

#include "framework/ui/windows/HudWindow.h"
#include "game/missions/waypoints/WaypointsProgressDisplay.h"

namespace Lotmark {

// The buttons and small displays at the top right while the player drives.
class UIGameplayButtonsHUD final : public Nembrio::UI::HudWindow {
    DESCRIBED(UIGameplayButtonsHUD)

public:
    engine::Handle<WaypointsProgressDisplay> waypointsProgressDisplay;
    engine::Handle<engine::SceneObject> rewindButton; // may be none

    void HideRewindButton();
};

} // namespace Lotmark
