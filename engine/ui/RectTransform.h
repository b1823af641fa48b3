#pragma once

#include "engine/animation/AnimationTarget.h"
#include "engine/base/Rect.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Axis.h"

namespace engine {

// The place and size of an element of the user interface, relative to its parent's rectangle. The anchors are
// a rectangle in 0..1 of the parent; the element keeps its distance to it. Writing one value leaves the
// others, and everything reads back at once.
class RectTransform final : public Transform, public AnimationTarget {
    DESCRIBED(RectTransform)

public:
    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    Vector2 Pivot() const { return pivot; } // 0..1 of its own size: the point that it turns about
    Vector2 AnchoredPosition() const { return anchoredPosition; } // of the pivot, from the anchors
    Vector2 SizeDelta() const { return sizeDelta; }               // what it is larger than its anchors
    void SetAnchors(Vector2 min, Vector2 max);
    void SetPivot(Vector2 newPivot);
    void SetAnchoredPosition(Vector2 position);
    void SetSizeDelta(Vector2 delta);

    // From the lower left anchor to the lower left corner, and from the upper right anchor to that corner.
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    void SetOffsets(Vector2 min, Vector2 max);

    // Its rectangle in its own coordinates, with the pivot at the origin.
    Rect Area() const;
    Rect AreaIn(const Transform& other) const; // the same in the coordinates of another element
    Vector2 Size() const;
    void SetSize(Vector2 size); // keeps the anchors
    void SetSize(Axis axis, float length);

    // In the world: lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> Corners() const;
    Box Bounds() const;

    // A point of the screen in its own coordinates, seen by a camera; without one the world is the screen.
    // None when the ray misses its plane.
    std::optional<Vector2> ToLocal(const Vector2& screenPoint, Handle<Camera> camera) const;
    using Transform::ToLocal;
    bool Contains(const Vector2& screenPoint, Handle<Camera> camera) const;

    // Turns it over within its parent, along one axis. In place: only the pivot changes sides.
    void Mirror(Axis axis, bool childrenToo = false, bool inPlace = false);
    // Width becomes height, left becomes bottom. In place: only its size and pivot.
    void SwapAxes(bool childrenToo = false, bool inPlace = false);

    Event<Axis> placed; // a layout has put it in its place along this axis
    Event<> resized;    // once, before the frame is drawn

    void SetLocalPosition(const Vector3& position) override; // changes the anchored position
    void OnAnimationApplied() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Canvas;
    friend class CanvasBuilder;
    friend class CanvasUpdate;
    friend class PointerTracker;

    Vector3 PlaceBelow(const Transform* above) const override;
    void KeepLocalPosition(const Vector3& position, const Transform* above) override;
    void OnChildrenChanged() override;

    Vector2 anchorMin = {0.5f, 0.5f};
    Vector2 anchorMax = {0.5f, 0.5f};
    Vector2 pivot = {0.5f, 0.5f};
    Vector2 anchoredPosition;
    Vector2 sizeDelta = {100, 100};
    mutable Vector2 size;
    Vector2 toldSize; // that its components know
    Handle<class Canvas> drawnBy;
    std::int64_t enabledFrame = 0; // a pointer that was pressed before leaves it alone
};

} // namespace engine
