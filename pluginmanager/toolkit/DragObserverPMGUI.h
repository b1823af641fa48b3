#pragma once

#include "engine/input/Touch.h"
#include "engine/ui/Canvas.h"
#include "pluginmanager/toolkit/ObserverColliderPMGUI.h"
#include "pluginmanager/toolkit/ObserverMultiTouchPMGUI.h"

namespace PM {

// Finds the observer that a new touch belongs to.
class IDragObserverHitTestPMGUI {
public:
    virtual ~IDragObserverHitTestPMGUI() = default;
    virtual engine::Handle<ObserverColliderPMGUI> HitTest(engine::Vector2 position) = 0;
};

// Brings each finger, and the mouse, to what it touches on the overlay. Whatever of the game or of an outside
// screen lies in front keeps its touches.
class DragObserverPMGUI : public engine::Component, public IDragObserverHitTestPMGUI {
    DESCRIBED(DragObserverPMGUI)

public:
    static constexpr int MaxTouchCount = 8; // more fingers at once count for nothing

    static engine::Handle<DragObserverPMGUI> Instance(); // none before there is an overlay

    // Touches that began on no observer.
    ObserverColliderPMGUI::TouchEvent NCTouchUp;
    ObserverColliderPMGUI::TouchEvent NCTouchDown;
    ObserverColliderPMGUI::TouchEvent NCBeginMove;
    ObserverColliderPMGUI::TouchEvent NCMoving;
    ObserverColliderPMGUI::TouchEvent NCEndMove;

    engine::Handle<IDragObserverHitTestPMGUI> HitTestDelegate; // at first this one
    std::function<void()> DispatchDelegate; // at each press, before it is told: may form groups

    std::array<ObserverTouchPMGUI, MaxTouchCount> Touches;
    std::array<ObserverMultiTouchPMGUI, MaxTouchCount> MultiTouches;

    // No new touch begins while somebody blocks them. A block ends with its owner, and rests while that is
    // hidden.
    void BlockTouches(engine::Handle<engine::Component> owner);
    void UnblockTouches(engine::Handle<engine::Component> owner);
    bool IsBlocked() const;

    engine::Handle<ObserverColliderPMGUI> HitTest(engine::Vector2 position) override;

    // Slots; -1 for none.
    int FindAvailableTouch() const;
    int FindObserverTouch(const engine::Handle<ObserverColliderPMGUI>& source) const;
    int FindObserverTouch(int fingerId) const;
    int FindObserverMultiTouchPMGUI(int fingerId) const;
    int GetFirstTouch() const { return GetNextTouch(-1); }
    int GetNextTouch(int startTouch) const;
    int GetFirstNonMultiTouch() const { return GetNextNonMultiTouch(-1); }
    int GetNextNonMultiTouch(int startTouch) const;

    // None when all groups are in use.
    ObserverMultiTouchPMGUI* CreateMultiTouch(std::span<const int> touches);
    void EndMultiTouch(ObserverMultiTouchPMGUI& group) { group.EndMultiTouch(); }
    void DebugLog() const;

    void OnCreated() override;
    void OnFrame() override;

private:
    template <class Wanted>
    int FindTouch(int after, const Wanted& wanted) const;
    void Begin(const engine::Touch& touch);
    void Follow(const engine::Touch& touch, ObserverTouchPMGUI& followed);
    void EndLostTouches();
    bool HasLeft(const ObserverTouchPMGUI& touch, engine::Vector2 position);

    engine::UiHit lastHit;
    std::vector<engine::Handle<engine::Component>> blockers;
};

} // namespace PM
