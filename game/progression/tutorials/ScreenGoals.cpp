// The goals that wait for windows and overlays. Only the configuration names them.

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "game/progression/tutorials/BaseTutorialGoal.h"
#include "game/progression/tutorials/TutorialNode.h"
#include "game/progression/tutorials/overlays/TutorialOverlay.h"
#include "game/ui/panels/UISidePanel.h"
#include "game/world/gps/GPSManager.h"
#include "game/world/map/worldmap/MapWindow.h"

namespace Tutorials {

using namespace engine;

// The numbers serve as indices into the events in StartTrackingGoal, so a new or moved value must
// be matched there.
enum class GoalWindowType : std::int32_t { Hidden = 0, Shown = 1, WillHide = 2, WillShow = 3 };
DESCRIBE(GoalWindowType) {
    c.VALUE(Hidden).VALUE(Shown).VALUE(WillHide).VALUE(WillShow);
}

// It follows the key, so the window may come later or be made anew.
class TutorialGoalHideShowWindow final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalHideShowWindow)

public:
    std::string windowName;
    GoalWindowType eventType = GoalWindowType::Hidden;

protected:
    bool IsReached() const override {
        Handle<Nembrio::UI::IWindow> window = Core::UI()->GetWindow(windowName);
        // A window that does not exist yet reaches nothing, not even Hidden.
        if (!window) return false;
        // A window that is visible or on its way has passed this point already, so its event may
        // not come again.
        if (eventType == GoalWindowType::WillShow) return window->IsVisible() || window->IsShowing();
        // Shown needs full visibility. Hidden and WillHide are false here, so they wait for the
        // window to close even if it is closed now.
        return eventType == GoalWindowType::Shown && window->IsVisible();
    }
    void StartTrackingGoal() override {
        Nembrio::UI::WindowEvents& all = *Core::UI();
        // In the order of GoalWindowType: WillHide is 2 and picks WindowWillHide. A value outside
        // 0 to 3 makes at() throw.
        std::array events{&all.WindowHidden, &all.WindowShown, &all.WindowWillHide, &all.WindowWillShow};
        FinishOn(*events.at(int(eventType)),
                 [this](const auto& window) { return window->Key() == windowName; });
    }
};
DESCRIBE(TutorialGoalHideShowWindow) {
    c.Base<BaseTutorialGoal>().FIELD(windowName).FIELD(eventType);
}

// All that its step has begun.
class TutorialGoalCloseOverlays final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalCloseOverlays)

protected:
    void StartTrackingGoal() override {
        // Having no overlays is logged as an error, but the goal listens all the same.
        if (node->overlaysOnStart.empty())
            Nembrio::Log::Error("Tutorial goal is to close all overlays but no overlays specified");
        FinishOn(node->onAllOverlaysCompleted);
    }
};
DESCRIBE(TutorialGoalCloseOverlays) {
    c.Base<BaseTutorialGoal>();
}

class TutorialGoalCloseSpecificOverlay final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalCloseSpecificOverlay)

public:
    std::string overlayID;

protected:
    // Other overlays that complete meanwhile are ignored, as the told ID must equal overlayID.
    void StartTrackingGoal() override { FinishOnId(TutorialOverlay::onOverlayCompleted, overlayID); }
};
DESCRIBE(TutorialGoalCloseSpecificOverlay) {
    c.Base<BaseTutorialGoal>().FIELD(overlayID);
}

class TutorialGoalExtendSideBar final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalExtendSideBar)

protected:
    // A side bar that is out already does not count; it has to be extended during the step.
    void StartTrackingGoal() override { FinishOn(Lotmark::UISidePanel::OnExtend); }
};
DESCRIBE(TutorialGoalExtendSideBar) {
    c.Base<BaseTutorialGoal>();
}

class TutorialGoalMapGarageTogglePressed final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalMapGarageTogglePressed)

protected:
    // Each press counts, whichever way the toggle goes.
    void StartTrackingGoal() override { FinishOn(Lotmark::MapWindow::OnGarageTogglePressed); }
};
DESCRIBE(TutorialGoalMapGarageTogglePressed) {
    c.Base<BaseTutorialGoal>();
}

// By the player, on the map.
class TutorialGPSTargetSet final : public BaseTutorialGoal {
    DESCRIBED(TutorialGPSTargetSet)

protected:
    void StartTrackingGoal() override {
        // The event does not say who set the target, so a visible map is taken as the sign. A
        // target set while the map is absent or not visible leaves the goal listening.
        FinishOn(Lotmark::GPS::GPSManager::GPSTargetSet, [] {
            Handle<Lotmark::MapWindow> map = Core::UI()->GetWindow<Lotmark::MapWindow>();
            return map && map->IsVisible();
        });
    }
};
DESCRIBE(TutorialGPSTargetSet) {
    c.Base<BaseTutorialGoal>();
}

} // namespace Tutorials
