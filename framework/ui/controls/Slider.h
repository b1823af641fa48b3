#pragma once

#include "framework/core/events/Event.h"
#include "framework/ui/controls/Selectable.h"

namespace Nembrio::UI {

// A number between two limits, dragged with the pointer or stepped with the arrows. It places its fill and
// its handle by their anchors, each within its parent.
class Slider : public Selectable {
    DESCRIBED(Slider)

public:
    enum class Direction { LeftToRight = 0, RightToLeft = 1, BottomToTop = 2, TopToBottom = 3 };

    Events::Event<float> onValueChanged;
    engine::Event<float> ValueChanged;

    float Value() const;
    void SetValue(float input) { Set(input, true); }
    virtual void Set(float input, bool sendCallback = true); // without the callback nobody is told
    float NormalizedValue() const;                           // 0 at the minimum, 1 at the maximum
    void SetNormalizedValue(float fraction);

    float MinValue() const { return minValue; }
    void SetMinValue(float minimum);
    float MaxValue() const { return maxValue; }
    void SetMaxValue(float maximum);
    bool WholeNumbers() const { return wholeNumbers; }
    void SetWholeNumbers(bool on);

    engine::Handle<engine::RectTransform> FillRect() const { return fillRect; }
    void SetFillRect(engine::Handle<engine::RectTransform> rect);
    engine::Handle<engine::RectTransform> HandleRect() const { return handleRect; }
    void SetHandleRect(engine::Handle<engine::RectTransform> rect);
    Direction GetDirection() const { return direction; }
    // With the layouts, its rectangle and all below it are turned to match.
    void SetDirection(Direction newDirection, bool includeRectLayouts = false);

    // Along its axis the arrows change the value instead of leading to a neighbour.
    engine::Handle<engine::Selectable> FindLeft() override;
    engine::Handle<engine::Selectable> FindRight() override;
    engine::Handle<engine::Selectable> FindUp() override;
    engine::Handle<engine::Selectable> FindDown() override;

    void OnEnabled() override;
    void OnRectSizeChanged() override;
    void OnPointerDown(engine::PointerEvent& e) override;
    void OnPotentialDrag(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override;
    void OnMove(engine::MoveEvent& e) override;
    void OnAnimationApplied() override;

private:
    engine::Axis Axis() const;
    bool IsReversed() const;
    float Oriented(float fraction) const; // from the minimum's end to the lower left one, and back
    bool KeepsArrows(engine::Axis axis) const;
    int StepsOf(engine::MoveDirection move); // 0 when the move is not for the value

    float Clamp(float input) const;
    void RangeChanged();
    engine::Handle<engine::Image> FilledImage() const;
    float ShownFraction() const;
    void UpdateVisuals();
    bool MayDrag(const engine::PointerEvent& e) const;
    void FollowPointer(const engine::PointerEvent& e);

    engine::Handle<engine::RectTransform> fillRect;
    engine::Handle<engine::RectTransform> handleRect;
    Direction direction = Direction::LeftToRight;
    float minValue = 0;
    float maxValue = 1;
    bool wholeNumbers = false;
    float value = 0;
    engine::Vector2 grabOffset; // where in the handle a drag holds it
};

} // namespace Nembrio::UI
