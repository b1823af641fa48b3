/*
 * Follows fingers from touch to release and gives each to the observer under it. Once a frame
 * OnFrame cancels touches that can't go on, then lets Begin put new fingers into free slots of
 * Touches and Follow pass on the moves and ends of known ones. The slots are a fixed pool, found
 * again by finger id, and CreateMultiTouch ties several of them into a group. HitTest picks the
 * observer and leaves the hit in lastHit for Begin.
 */
#include "pluginmanager/toolkit/DragObserverPMGUI.h"

#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/GuiPass.h"

namespace PM {

using namespace engine;

DESCRIBE(IDragObserverHitTestPMGUI) {}
DESCRIBE(DragObserverPMGUI) {
    c.Base<Component, IDragObserverHitTestPMGUI>();
}

Handle<DragObserverPMGUI> DragObserverPMGUI::Instance() {
    static Handle<DragObserverPMGUI> instance;
    // Looks for one in the scenes and creates none, so the answer may be null.
    if (!instance) instance = scenes.Find<DragObserverPMGUI>();
    return instance;
}

void DragObserverPMGUI::OnCreated() {
    // The observer answers its own hit tests to begin with.
    HitTestDelegate = this;
    for (int i = 0; i < MaxTouchCount; ++i) Touches[std::size_t(i)].touchId = i;
    for (int i = 0; i < MaxTouchCount; ++i) MultiTouches[std::size_t(i)].MultiTouchId = i;
}

void DragObserverPMGUI::BlockTouches(Handle<Component> owner) {
    // An owner is listed once however often it blocks, so a single UnblockTouches is enough to
    // undo it.
    if (std::ranges::find(blockers, owner) == blockers.end()) blockers.push_back(owner);
}

void DragObserverPMGUI::UnblockTouches(Handle<Component> owner) {
    // Owners that no longer exist are cleared away as well.
    std::erase_if(blockers, [&](const Handle<Component>& blocker) { return !blocker || blocker == owner; });
}

bool DragObserverPMGUI::IsBlocked() const {
    // An owner that is inactive or gone does not block, but one that is still listed blocks again
    // as soon as it is active.
    return std::ranges::any_of(blockers, [](const auto& blocker) { return blocker && blocker->IsActive(); });
}

// The overlay's own hits lie in front of all of the game. What lies before them belongs to somebody else.
Handle<ObserverColliderPMGUI> DragObserverPMGUI::HitTest(Vector2 position) {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (!dispatcher) return nullptr; // the game takes no touches now
    for (const UiHit& hit : dispatcher->HitsAt(position)) {
        if (!hit.object->IsBelow(Object())) return nullptr;
        Handle<ObserverColliderPMGUI> observer = hit.object->GetAbove<ObserverColliderPMGUI>();
        while (observer && !observer->TakesTouches()) {
            // Goes on from the parent, so that the observer that declined is not found again.
            Handle<SceneObject> above = observer->Object().Parent();
            observer = above ? above->GetAbove<ObserverColliderPMGUI>() : nullptr;
        }
        // Nobody above this hit wants touches, so it lets the touch through to the next hit behind
        // it.
        if (!observer) continue;
        lastHit = hit;
        return observer;
    }
    return nullptr;
}

void DragObserverPMGUI::OnFrame() {
    // Has to come first: a finger id may be used again, and the old touch must be dealt with
    // before a new one with the same id begins.
    EndLostTouches();
    for (const Touch& touch : input.Touches()) {
        if (touch.phase == TouchPhase::Began) {
            Begin(touch);
        } else if (int slot = FindObserverTouch(touch.id); slot >= 0) {
            Follow(touch, Touches[std::size_t(slot)]);
        }
    }
}

// Those that were lifted while the game stood still, that ended because the window lost the focus, and those
// on what has been hidden meanwhile.
void DragObserverPMGUI::EndLostTouches() {
    for (ObserverTouchPMGUI& touch : Touches) {
        auto goesOn = [&](const Touch& now) {
            // Ended still counts as going on, so that Follow can end the touch properly. Began
            // does not: the finger was lifted and set down again between two frames, and this is a
            // new touch.
            return now.id == touch.fingerId && now.phase != TouchPhase::Began &&
                   now.phase != TouchPhase::Cancelled;
        };
        bool isHidden = touch.touchCollider && !touch.touchCollider->IsActive();
        if (touch.running && (isHidden || std::ranges::none_of(input.Touches(), goesOn))) touch.CancelTouch();
    }
}

void DragObserverPMGUI::Begin(const Touch& touch) {
    int slot = FindAvailableTouch();
    // A finger turned away here stays ignored until it is set down anew, since its later phases
    // find no slot. Blocking does not affect touches that are already running, as Follow doesn't
    // ask for it.
    if (slot < 0 || IsBlocked() || GuiPass::Takes(touch.position)) return;
    Handle<ObserverColliderPMGUI> collider =
        HitTestDelegate ? HitTestDelegate->HitTest(touch.position) : nullptr;
    // A second finger on an observer that takes only one is still followed, but without a
    // collider.
    if (collider && !collider->isMultitouch && FindObserverTouch(collider) >= 0) collider = nullptr;
    Touches[std::size_t(slot)].BeginTouch(touch.id, touch.position, collider, lastHit);
}

void DragObserverPMGUI::Follow(const Touch& touch, ObserverTouchPMGUI& followed) {
    if (touch.phase == TouchPhase::Stationary) return;
    // Tested before the end, so a finger lifted outside of the area also ends with false. A
    // resting finger is not tested at all.
    if (HasLeft(followed, touch.position))
        followed.EndTouch(touch.position, false);
    else if (touch.phase == TouchPhase::Ended)
        followed.EndTouch(touch.position);
    else
        followed.MoveTouch(touch.position);
}

bool DragObserverPMGUI::HasLeft(const ObserverTouchPMGUI& touch, Vector2 position) {
    // Only for observers that ask for it. Another observer that now lies in front counts as
    // leaving too.
    return touch.touchCollider && touch.touchCollider->registerInAreaOnly && HitTestDelegate &&
           HitTestDelegate->HitTest(position) != touch.touchCollider;
}

// Returns the first slot behind the given one that fits, or -1. Starting with -1 searches all
// slots, and passing the last result to GetNextTouch or GetNextNonMultiTouch walks through the
// rest.
template <class Wanted>
int DragObserverPMGUI::FindTouch(int after, const Wanted& wanted) const {
    for (int i = after + 1; i < MaxTouchCount; ++i) {
        if (wanted(Touches[std::size_t(i)])) return i;
    }
    return -1;
}

int DragObserverPMGUI::FindAvailableTouch() const {
    return FindTouch(-1, [](const ObserverTouchPMGUI& touch) { return !touch.running; });
}
int DragObserverPMGUI::FindObserverTouch(const Handle<ObserverColliderPMGUI>& source) const {
    return FindTouch(-1, [&](const ObserverTouchPMGUI& touch) {
        // A null source must match nothing, or it would find the running touches that have no
        // collider.
        return source && touch.running && touch.touchCollider == source;
    });
}
int DragObserverPMGUI::FindObserverTouch(int fingerId) const {
    return FindTouch(
        -1, [=](const ObserverTouchPMGUI& touch) { return touch.running && touch.fingerId == fingerId; });
}
int DragObserverPMGUI::FindObserverMultiTouchPMGUI(int fingerId) const {
    return FindTouch(-1, [=](const ObserverTouchPMGUI& touch) {
        return touch.running && touch.multiTouch && touch.fingerId == fingerId;
    });
}
int DragObserverPMGUI::GetNextTouch(int startTouch) const {
    return FindTouch(startTouch, [](const ObserverTouchPMGUI& touch) { return touch.running; });
}
int DragObserverPMGUI::GetNextNonMultiTouch(int startTouch) const {
    return FindTouch(startTouch,
                     [](const ObserverTouchPMGUI& touch) { return touch.running && !touch.multiTouch; });
}

ObserverMultiTouchPMGUI* DragObserverPMGUI::CreateMultiTouch(std::span<const int> touches) {
    auto group = std::ranges::find_if(MultiTouches, [](const auto& candidate) { return !candidate.Running; });
    // All groups are in use, and the caller gets null.
    if (group == MultiTouches.end()) return nullptr;
    group->Running = true;
    // A group is used again after it has ended and may still hold its former touches.
    group->Touches.clear();
    for (int slot : touches) {
        ObserverTouchPMGUI& touch = Touches.at(std::size_t(slot));
        touch.multiTouch = true;
        touch.multiTouchId = group->MultiTouchId;
        // The group points into Touches itself, so it sees each later change of these slots, and
        // the slots must stay where they are in memory.
        group->Touches.push_back(&touch);
    }
    return &*group;
}

void DragObserverPMGUI::DebugLog() const {
    LogInfo("Touches: " + std::to_string(std::ranges::count(Touches, true, &ObserverTouchPMGUI::running)) +
            "; MultiTouches: " +
            std::to_string(std::ranges::count(MultiTouches, true, &ObserverMultiTouchPMGUI::Running)));
}

} // namespace PM
