/*
 * Turns the last finger on an element into a two-dimensional axis, and one axis into throttle and
 * brake. Finger movement, springing back and resting all end in Push, which limits the axis,
 * places the knob and writes the outputs. AxisToPedals listens to a float property, such as one
 * that the joystick writes.
 */
#include "game/controls/hud/Joystick.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Steering::UI {

using namespace engine;

DESCRIBE(Joystick) {
    c.Base<InputControllBase>().FIELD(horizontal).FIELD(vertical).FIELD(joystickGraphic);
    c.FIELD(spring).FIELD(deadZone).FIELD(clampMagnitude).FIELD(outputCurve);
}

void Joystick::OnCreated() {
    // Fetched before the base is set up, so that a Push from there on would reach them.
    if (!horizontal.empty()) horizontalProperty = Core::Data()->GetTemporaryProperty<float>(horizontal);
    if (!vertical.empty()) verticalProperty = Core::Data()->GetTemporaryProperty<float>(vertical);
    InputControl::OnCreated();
}

void Joystick::OnDrag(PointerEvent& e) {
    fingers.Hold(e);
    FollowFinger();
}

void Joystick::OnPointerUp(PointerEvent& e) {
    fingers.LetGo(e);
    FollowFinger();
}

void Joystick::FollowFinger() {
    // When the last finger lifts the axis stays as it is, and OnFrame brings it back.
    if (!fingers) return;
    std::optional<Vector2> point = Rect().ToLocal(fingers.Last().position, fingers.Last().pressCamera);
    if (!point) return;
    engine::Rect area = Rect().Area();
    // On an element 200 wide, a finger 50 right of the centre gives 0.5.
    Push(Scale(*point - area.Centre(), {2 / area.width, 2 / area.height}));
}

void Joystick::OnFrame() {
    if (fingers || axis == Vector2()) return;
    // At a spring of 25, a frame of 0.02 seconds halves the axis, and one of 0.04 or more centres
    // it at once. Below 0.01 it snaps to 0, which ends the movement.
    Vector2 next = axis * (1 - Clamp01(Clock::UnscaledFrameTime() * spring));
    Push(next.Length() > 0.01f ? next : Vector2());
}

void Joystick::Rest() {
    fingers.Clear();
    Push({});
}

void Joystick::Push(Vector2 newAxis) {
    // A push to (1, 1) becomes about (0.71, 0.71) in the circle and stays (1, 1) in the square.
    axis = clampMagnitude ? ClampLength(newAxis, 1)
                          : Vector2{ClampLength(newAxis.x, 1), ClampLength(newAxis.y, 1)};
    if (joystickGraphic)
        joystickGraphic->SetAnchoredPosition(axis * std::max(Rect().Size().x, Rect().Size().y) / 2);

    // The dead zone silences the output but not the knob. The curve multiplies the axis, so the
    // default line turns 0.5 into 0.25.
    Vector2 output = axis.Length() > deadZone ? axis * outputCurve.Evaluate(axis.Length()) : Vector2();
    SetValue(output);
    if (horizontalProperty) horizontalProperty->SetValue(output.x);
    if (verticalProperty) verticalProperty->SetValue(output.y);
}

DESCRIBE(AxisToPedals) {
    c.Base<Component>().FIELD(axis).FIELD(throttle).FIELD(brake);
}

void AxisToPedals::OnCreated() {
    throttleProperty = Core::Data()->GetTemporaryProperty<float>(throttle);
    brakeProperty = Core::Data()->GetTemporaryProperty<float>(brake);
    Core::Data()->GetTemporaryProperty<float>(axis)->ValueChanged.Add(this, &AxisToPedals::Split);
}

// A stick that is held to one side is never quite level, and the slightest brake would engage reverse.
void AxisToPedals::Split(const float& value) {
    // The rest of the way is stretched to the full range: 0.55 gives a throttle of (0.55 - 0.1) /
    // 0.9 = 0.5.
    constexpr float level = 0.1f;
    throttleProperty->SetValue(InverseLerp(level, 1, value));
    brakeProperty->SetValue(InverseLerp(level, 1, -value));
}

} // namespace Steering::UI
