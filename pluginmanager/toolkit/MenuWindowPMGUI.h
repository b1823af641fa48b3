#pragma once

#include "pluginmanager/toolkit/MenuElementPMGUI.h"

namespace PM {

enum class MenuState : std::int32_t { Closed = 0, Open = 1, Closing = 2, Opening = 3 };

// When the elements in a window move: after it, before it leaves, or together with it; "OnlyEnable" leaves
// them alone when it closes.
enum class MenuAnimationMode : std::int32_t {
    ChildrenSequential = 0,
    ChildrenSimultaneous = 1,
    ChildrenSequentialOnlyEnable = 2,
    ChildrenSimultaneousOnlyEnable = 3
};

// Where a closed window waits: beyond that edge of the screen.
struct WindowPlacementData {
    ScreenEdgePosition defaultOffscreenPosition = ScreenEdgePosition::Bottom;
    engine::Vector2 defaultOffscreenMargin; // pixels
    bool useLocalPosition = true;           // seen from its parent, or else on the screen
};

// A window on the overlay that takes the whole screen. It comes and goes with its own declared motion and
// those of the MenuElementPMGUI in it. MenuManagerPMGUI knows it by the name of its object.
class MenuWindowPMGUI : public MenuElementPMGUI {
    DESCRIBED(MenuWindowPMGUI)

public:
    WindowPlacementData defaultPlacementData;
    MenuAnimationMode animationMode = MenuAnimationMode::ChildrenSequential;
    bool isDefault = false;    // it is open from the beginning
    bool isLockingMenu = true; // while it moves, the overlay takes no new touches
    float guiZPosition = 0;    // its depth; what lies in front follows from who opened last

    // These leave the history of MenuManagerPMGUI alone. A run that they interrupt counts as done.
    void Open();
    void OpenImmediate();
    void Close();
    void CloseImmediate();

    void ResetPlacementDisabled(); // to where it waits while it is closed

    MenuState CurrentMenuState() const { return state; }
    bool IsAnimating() const { return isAnimating; }
    bool IsAnimationMovementDefined() const; // else it appears at its place

    void OnCreated() override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    bool MovesTogether() const;
    std::vector<engine::Handle<MenuElementPMGUI>> MovingChildren() const;
    bool AreChildrenOnTheirWay() const;

    void Begin(MenuState running, engine::Routine run);
    engine::Routine Opening();
    engine::Routine Closing();
    void EndRun();
    void InterruptRun();
    void SetState(MenuState next);

    void TakeScreen(); // its size and its middle
    void ShowPlace();  // of its state
    void FollowScreen();

    MenuState state = MenuState::Closed;
    bool isAnimating = false;
    engine::RunningRoutine running;
};

} // namespace PM
