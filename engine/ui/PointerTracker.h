#pragma once

#include "engine/input/Input.h"
#include "engine/ui/EventDispatcher.h"

namespace engine {

// Follows every finger and mouse button on its own from the press to the release, and tells the objects under
// it.
class PointerTracker {
public:
    explicit PointerTracker(EventDispatcher& dispatcher) : dispatcher(dispatcher) {}

    void RunFrame();
    void CancelAll();
    bool IsOverUi(int pointerId) const;

    // What lies under a point, front first. The list is good until the next call.
    static const std::vector<UiHit>& HitsAt(const Vector2& point, bool collidersToo);
    // All that are down, as their last event was.
    static std::vector<PointerEvent> Held();

private:
    struct Pointer {
        PointerEvent event;
        std::vector<Handle<SceneObject>> entered; // from the hit object upwards
        Handle<SceneObject> clicked;              // what would take the click
        std::int64_t pressFrame = 0;
        bool isOverUi = false;
        bool isForGui = false; // it began on an immediate control
    };

    void Follow(const Touch& touch, PointerButton button);
    void Keep(Pointer pointer); // until its next event
    void Press(Pointer& pointer);
    void Move(Pointer& pointer);
    void Release(Pointer& pointer, bool isCancelled);
    void Aim(Pointer& pointer);
    void Enter(Pointer& pointer, const Handle<SceneObject>& object);
    void SelectAt(const Handle<SceneObject>& object);
    void Hover();
    void Scroll();
    void FollowButton(MouseButton button, int pointerId);

    EventDispatcher& dispatcher; // which owns it
    std::vector<Pointer> pointers;
    Handle<class Selectable> hovered;
    bool isMouseOverUi = false;
};

} // namespace engine
