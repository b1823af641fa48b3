/*
 * Holds a number within its limits and shows it by anchoring a fill and a handle inside their
 * parents. Drags, arrow steps and changes of the range all go through Set, which clamps, stores,
 * redraws and then reports. An animation writes the field directly, and OnAnimationApplied catches
 * up with it. Values are turned into fractions counted from the minimum, while anchors count from
 * the lower left; Oriented converts between the two.
 */
#include "framework/ui/controls/Slider.h"

#include "engine/ui/ReadingDirection.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

constexpr float StepShare = 0.1f; // of the range, for one press of an arrow

// The rectangle within which a fill or handle is placed.
const RectTransform* ContainerOf(const Handle<RectTransform>& part) {
    Handle<SceneObject> parent = part ? part->Object().Parent() : nullptr;
    return parent ? As<RectTransform>(&parent->Transform()) : nullptr;
}

// Between two fractions of its parent along the axis, and over all of it across.
void Span(RectTransform& part, Axis axis, float from, float to) {
    Vector2 min = {0, 0};
    Vector2 max = {1, 1};
    // Sorted because a reversed fill starts at the far end: from 1 and to 0.7 become the anchors
    // 0.7 and 1.
    min[int(axis)] = std::min(from, to);
    max[int(axis)] = std::max(from, to);
    part.SetAnchors(min, max);
}

} // namespace

DESCRIBE(Slider::Direction) {
    c.VALUE(LeftToRight).VALUE(RightToLeft).VALUE(BottomToTop).VALUE(TopToBottom);
}
DESCRIBE(Slider) {
    c.Base<Selectable>();
    c.FIELD(fillRect).FIELD(handleRect).FIELD(direction).FIELD(minValue).FIELD(maxValue).FIELD(wholeNumbers);
    c.FIELD(value).FIELD(onValueChanged);
    c.METHOD(SetValue).METHOD(SetNormalizedValue);
}

float Slider::Value() const {
    return wholeNumbers ? std::nearbyint(value) : value;
}

float Slider::Clamp(float input) const {
    float held = input < minValue ? minValue : std::min(input, maxValue);
    // Under the default rounding mode halves go to the even neighbour: 2.5 becomes 2, and 3.5
    // becomes 4.
    return wholeNumbers ? std::nearbyint(held) : held;
}

void Slider::Set(float input, bool sendCallback) {
    float newValue = Clamp(input);
    // An unchanged value is neither redrawn nor reported, so a handler that sets the same value
    // again starts no loop.
    if (newValue == value) return;
    value = newValue;
    UpdateVisuals();
    if (!sendCallback) return;
    onValueChanged.Execute(newValue);
    // A handler of onValueChanged may have destroyed the slider, so this is checked before the
    // second event.
    if (!IsDestroyed()) ValueChanged.Raise(newValue);
}

float Slider::NormalizedValue() const {
    // A range without extent has no fraction, so it counts as the minimum.
    return Approximately(minValue, maxValue) ? 0 : InverseLerp(minValue, maxValue, Value());
}

void Slider::SetNormalizedValue(float fraction) {
    Set(Lerp(minValue, maxValue, fraction));
}

void Slider::SetMinValue(float minimum) {
    if (std::exchange(minValue, minimum) != minimum) RangeChanged();
}

void Slider::SetMaxValue(float maximum) {
    if (std::exchange(maxValue, maximum) != maximum) RangeChanged();
}

void Slider::SetWholeNumbers(bool on) {
    if (std::exchange(wholeNumbers, on) != on) RangeChanged();
}

void Slider::RangeChanged() {
    Set(value);
    // Set skips the redraw when the value stays, yet its place moves with the range: 5 lies at 0.5
    // between 0 and 10, but at 0.25 between 0 and 20.
    UpdateVisuals();
}

void Slider::SetFillRect(Handle<RectTransform> rect) {
    fillRect = rect;
    UpdateVisuals();
}

void Slider::SetHandleRect(Handle<RectTransform> rect) {
    handleRect = rect;
    UpdateVisuals();
}

void Slider::SetDirection(Direction newDirection, bool includeRectLayouts) {
    // Both are read before the assignment, because they are derived from direction.
    engine::Axis oldAxis = Axis();
    bool wasReversed = IsReversed();
    direction = newDirection;
    if (includeRectLayouts && Axis() != oldAxis) Rect().SwapAxes(true, true);
    // Axis() is the new axis by now, so the mirroring follows the swap. From LeftToRight to
    // TopToBottom, a slider with a handle goes through both.
    if (includeRectLayouts && IsReversed() != wasReversed) Rect().Mirror(Axis(), true, true);
    UpdateVisuals();
}

engine::Axis Slider::Axis() const {
    bool isVertical = direction == Direction::BottomToTop || direction == Direction::TopToBottom;
    return isVertical ? Axis::Vertical : Axis::Horizontal;
}

// One without a handle is no control but a value, which grows from where people begin to read.
bool Slider::IsReversed() const {
    const bool isTurned = direction == Direction::RightToLeft || direction == Direction::TopToBottom;
    const bool isRead = !handleRect && Axis() == Axis::Horizontal;
    // Two turns cancel out: RightToLeft without a handle is not reversed where reading starts from
    // the right.
    return isTurned != (isRead && ReadingDirection::IsFromRight());
}

float Slider::Oriented(float fraction) const {
    return IsReversed() ? 1 - fraction : fraction;
}

Handle<Image> Slider::FilledImage() const {
    Handle<Image> image = ContainerOf(fillRect) ? fillRect->Get<Image>() : nullptr;
    return image && image->Kind() == ImageKind::Filled ? image : nullptr;
}

void Slider::UpdateVisuals() {
    float place = Oriented(NormalizedValue());
    if (Handle<Image> image = FilledImage()) {
        // A filled image covers its parent along the axis and shows the value by its amount, which
        // counts from the minimum and is therefore not oriented.
        image->SetFillAmount(NormalizedValue());
        Span(*fillRect, Axis(), 0, 1);
    } else if (ContainerOf(fillRect)) {
        Span(*fillRect, Axis(), Oriented(0), place);
    }
    if (ContainerOf(handleRect)) Span(*handleRect, Axis(), place, place);
}

float Slider::ShownFraction() const {
    int axis = int(Axis());
    if (Handle<Image> image = FilledImage()) return image->FillAmount();
    // Reads back what UpdateVisuals wrote. The value's end is the lower anchor when reversed:
    // anchors 0.7 and 1 give 0.3.
    if (ContainerOf(fillRect))
        return Oriented((IsReversed() ? fillRect->AnchorMin() : fillRect->AnchorMax())[axis]);
    if (ContainerOf(handleRect)) return Oriented(handleRect->AnchorMin()[axis]);
    // With no part to read from, the current fraction is returned, so OnAnimationApplied finds no
    // change.
    return NormalizedValue();
}

void Slider::OnEnabled() {
    Selectable::OnEnabled();
    Set(value, false);
    // Needed besides Set, which returns early when the stored value is already within the limits.
    UpdateVisuals();
}

void Slider::OnRectSizeChanged() {
    UpdateVisuals();
}

// An animation writes the value past Set; what is shown tells whether it changed.
void Slider::OnAnimationApplied() {
    Selectable::OnAnimationApplied();
    value = Clamp(value);
    // Compared before UpdateVisuals, which overwrites the anchors or the amount that still tell
    // the former value.
    bool hasChanged = !Approximately(Oriented(ShownFraction()), Oriented(NormalizedValue()));
    UpdateVisuals();
    if (hasChanged) onValueChanged.Execute(value);
    if (!IsDestroyed()) ValueChanged.Raise(value);
}

bool Slider::MayDrag(const PointerEvent& e) const {
    return IsUsable() && e.button == PointerButton::Left;
}

void Slider::OnPotentialDrag(PointerEvent& e) {
    e.usesThreshold = false;
}

void Slider::OnPointerDown(PointerEvent& e) {
    if (!MayDrag(e)) return;
    Selectable::OnPointerDown(e);
    grabOffset = {};
    // A press on the handle keeps the grabbed point under the pointer, so the value does not jump.
    // A press elsewhere moves the value there at once, with no offset.
    if (ContainerOf(handleRect) && handleRect->Contains(e.position, e.pressCamera))
        grabOffset = handleRect->ToLocal(e.position, e.pressCamera).value_or(Vector2());
    else
        FollowPointer(e);
}

void Slider::OnDrag(PointerEvent& e) {
    if (MayDrag(e)) FollowPointer(e);
}

void Slider::FollowPointer(const PointerEvent& e) {
    const RectTransform* track = ContainerOf(handleRect) ? ContainerOf(handleRect) : ContainerOf(fillRect);
    int axis = int(Axis());
    // A track without length would make the division below meaningless.
    if (!track || track->Size()[axis] <= 0) return;
    std::optional<Vector2> point = track->ToLocal(e.position, e.pressCamera);
    if (!point) return;
    Vector2 along = *point - track->Area().Min() - grabOffset;
    // On a track 200 long, a pointer 150 from the lower end that holds the handle at offset 10
    // gives 140 / 200 = 0.7, or 0.3 when reversed. Beyond the ends the fraction stays at 0 or 1.
    SetNormalizedValue(Oriented(Clamp01(along[axis] / track->Size()[axis])));
}

void Slider::OnMove(MoveEvent& e) {
    int steps = IsUsable() ? StepsOf(e.direction) : 0;
    if (steps == 0) return Selectable::OnMove(e);
    // A range from 0 to 50 moves by 5 for each press, or by 1 with whole numbers.
    float step = wholeNumbers ? 1 : (maxValue - minValue) * StepShare;
    // The sign turns with the direction, so that the handle moves the way the arrow points.
    Set(Value() + step * float(IsReversed() ? -steps : steps));
}

int Slider::StepsOf(MoveDirection move) {
    bool isHorizontal = Axis() == Axis::Horizontal;
    switch (move) {
    // An arrow along the axis changes the value only if no neighbour is found there; otherwise
    // OnMove leaves the move to the base.
    case MoveDirection::Left: return isHorizontal && !FindLeft() ? -1 : 0;
    case MoveDirection::Right: return isHorizontal && !FindRight() ? 1 : 0;
    case MoveDirection::Up: return !isHorizontal && !FindUp() ? 1 : 0;
    case MoveDirection::Down: return !isHorizontal && !FindDown() ? -1 : 0;
    case MoveDirection::None: break;
    }
    return 0;
}

bool Slider::KeepsArrows(engine::Axis axis) const {
    // Only automatic navigation gives up the slider's axis; in other modes the base looks for the
    // neighbour, and one it finds takes precedence over the value.
    return Navigation().mode == NavigationMode::Automatic && axis == Axis();
}

Handle<engine::Selectable> Slider::FindLeft() {
    return KeepsArrows(Axis::Horizontal) ? nullptr : Selectable::FindLeft();
}
Handle<engine::Selectable> Slider::FindRight() {
    return KeepsArrows(Axis::Horizontal) ? nullptr : Selectable::FindRight();
}
Handle<engine::Selectable> Slider::FindUp() {
    return KeepsArrows(Axis::Vertical) ? nullptr : Selectable::FindUp();
}
Handle<engine::Selectable> Slider::FindDown() {
    return KeepsArrows(Axis::Vertical) ? nullptr : Selectable::FindDown();
}

} // namespace Nembrio::UI
