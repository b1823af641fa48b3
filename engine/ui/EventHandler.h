#pragma once

#include "engine/base/Vector2.h"
#include "engine/render/Camera.h"

namespace engine {

enum class PointerButton { Left = 0, Right = 1, Middle = 2 };
enum class MoveDirection { Left = 0, Up = 1, Right = 2, Down = 3, None = 4 };

// Something that happened to an element.
struct UiEvent {
    bool isUsed = false; // a handler may set it, for those who ask
};

// A finger or mouse button on its way. One made by code is a press of the primary button.
struct PointerEvent : UiEvent {
    static constexpr int RightButton = -2;
    static constexpr int MiddleButton = -3;

    int pointerId = 0; // of the touch, or one of the above
    PointerButton button = PointerButton::Left;
    Vector2 position; // pixels of the screen from the lower left
    Vector2 pressPosition;
    Vector2 movement;            // since its last event
    Vector2 scroll;              // steps of the wheel
    Handle<Camera> pressCamera;  // through which the pressed element is seen; none over everything
    Handle<SceneObject> pressed; // what took the press
    Handle<SceneObject> dragged; // what takes the drag
    Handle<SceneObject> hit;     // what lies under it now
    bool isDragging = false;
    bool usesThreshold = true; // a drag begins only beyond the dispatcher's threshold
};

// A step with the arrow keys or the gamepad's cross.
struct MoveEvent : UiEvent {
    MoveDirection direction = MoveDirection::None;
};

// Hooks for what happens to an element, or to an object with a collider. Derive a component from it too and
// override what it handles. An event goes to the first object, from the hit one upwards, that handles it.
class EventHandler {
public:
    virtual ~EventHandler() = default;

    virtual void OnPointerEnter(PointerEvent&) {}
    virtual void OnPointerExit(PointerEvent&) {}
    virtual void OnPointerDown(PointerEvent&) {}
    virtual void OnPointerUp(PointerEvent&) {} // wherever the pointer is now
    virtual void OnPointerClick(PointerEvent&) {}

    virtual void OnPotentialDrag(PointerEvent&) {} // at the press; may switch the threshold off
    virtual void OnDragBegin(PointerEvent&) {}
    virtual void OnDrag(PointerEvent&) {}
    virtual void OnDragEnd(PointerEvent&) {}
    virtual void OnScroll(PointerEvent&) {}

    virtual void OnSelect(UiEvent&) {}
    virtual void OnDeselect(UiEvent&) {}
    virtual void OnUpdateSelected(UiEvent&) {} // each frame
    virtual void OnSubmit(UiEvent&) {}
    virtual void OnMove(MoveEvent&) {}
};

} // namespace engine
