#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/SelectionList.h"
#include "engine/ui/UiComponent.h"

namespace engine {

enum class ScrollEnds { Open = 0, Springy = 1, Hard = 2 };

// Moves a content behind a viewport with drags and the wheel. Others may move the content too: at rest it
// never moves it back.
class ScrollView : public UiComponent, public EventHandler, public SelectionList {
    DESCRIBED(ScrollView)

public:
    Handle<RectTransform> Content() const override { return content; }
    void SetContent(Handle<RectTransform> rect);
    Handle<RectTransform> Viewport() const; // its own rectangle when none is set

    bool IsHorizontal() const { return horizontal; }
    void SetHorizontal(bool on) { horizontal = on; }
    bool IsVertical() const { return vertical; }
    void SetVertical(bool on) { vertical = on; }
    bool MovesAlong(Axis axis) const override { return axis == Axis::Horizontal ? horizontal : vertical; }
    ScrollEnds Ends() const { return ends; }
    void SetGlides(bool on) { glides = on; }

    // 0 at the left and bottom, 1 at the right and top, beyond while it overshoots; 0 when the content fits.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    void ScrollBy(Vector2 movement); // of the content, no further than its ends
    // Moves the content just so far that this part of it is seen.
    void Reveal(const RectTransform& element) override;
    Vector2 Velocity() const { return velocity; } // units per second
    void SetVelocity(Vector2 newVelocity) { velocity = newVelocity; }
    void StopMovement() { velocity = {}; }

    Event<Vector2> moved; // the normalised position

    void OnPotentialDrag(PointerEvent& e) override;
    void OnDragBegin(PointerEvent& e) override;
    void OnDrag(PointerEvent& e) override;
    void OnDragEnd(PointerEvent& e) override;
    void OnScroll(PointerEvent& e) override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    engine::Rect ContentArea() const; // in the viewport's coordinates
    // How far the content would have to move so that no end lies inside the viewport.
    Vector2 Overshoot() const;
    void MoveBy(Vector2 movement);
    void Settle(float seconds);
    std::optional<Vector2> PointerPlace(const PointerEvent& e) const;

    Handle<RectTransform> content;
    Handle<RectTransform> viewport;
    bool horizontal = true;
    bool vertical = true;
    ScrollEnds ends = ScrollEnds::Springy;
    bool glides = true;
    float springSeconds = 0.1f;
    float slowing = 0.135f;  // what is left of the speed after a second
    float wheelStep = 40;    // units
    float revealMargin = 48; // units that stay free beside a revealed element, so that the next one shows

    bool isDragging = false;
    bool isSettling = false; // glides or springs back after a drag or the wheel
    Vector2 dragStart;       // of the pointer, in the viewport
    Vector2 contentStart;    // its place when the drag began
    Vector2 lastPlace;       // of the content, as this view left it
    Vector2 lastFramePlace;
    Vector2 velocity;
    Vector2 toldPosition;
};

} // namespace engine
