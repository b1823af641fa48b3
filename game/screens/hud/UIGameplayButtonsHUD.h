#pragma once

#include "framework/ui/windows/HudWindow.h"
#include "game/missions/waypoints/WaypointsProgressDisplay.h"

namespace Milestones {
class SideMilestonesPanel;
}

namespace Lotmark {

class ComfortPointsSlider;

// The buttons and small displays at the top right while the player drives.
class UIGameplayButtonsHUD final : public Nembrio::UI::HudWindow {
    DESCRIBED(UIGameplayButtonsHUD)

public:
    engine::Handle<WaypointsProgressDisplay> waypointsProgressDisplay;
    engine::Handle<engine::SceneObject> rewindButton; // may be none

    engine::Handle<ComfortPointsSlider> comfortPointsSlider;        // in the open world
    engine::Handle<ComfortPointsSlider> comfortPointsMissionSlider; // in a mission that limits the points
    engine::Handle<Milestones::SideMilestonesPanel> sideMilestonesPanel;

    void HideRewindButton();

protected:
    void OnWillShow() override;

private:
    void ShowComfortPoints();

    engine::Subscription levels;
};

} // namespace Lotmark
