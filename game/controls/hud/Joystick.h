#pragma once

#include "engine/base/Curve.h"
#include "game/controls/InputControll.h"
#include "game/controls/hud/HeldPointers.h"

namespace Steering::UI {

// A knob that is pushed to any side of its element, and springs back.
class Joystick : public InputControl<engine::Vector2>, public engine::EventHandler {
    DESCRIBED(Joystick)

public:
    std::string horizontal; // keys of float properties that get one axis each; may be empty
    std::string vertical;
    engine::Handle<engine::RectTransform> joystickGraphic; // the knob
    float spring = 25;                                     // per second
    float deadZone = 0.1f;
    bool clampMagnitude = true;                                    // to a circle; otherwise to a square
    engine::Curve outputCurve = engine::Curve::Linear(0, 0, 1, 1); // gain by how far it is pushed

    void Push(engine::Vector2 newAxis); // 1 is the edge

    void OnCreated() override;
    void OnFrame() override;
    void OnPointerDown(engine::PointerEvent& e) override { OnDrag(e); }
    void OnPointerUp(engine::PointerEvent& e) override;
    void OnPotentialDrag(engine::PointerEvent& e) override { e.usesThreshold = false; }
    void OnDrag(engine::PointerEvent& e) override;

protected:
    void Rest() override;

private:
    void FollowFinger();

    engine::Ref<Nembrio::SmartProperty<float>> horizontalProperty;
    engine::Ref<Nembrio::SmartProperty<float>> verticalProperty;
    engine::Vector2 axis;
    HeldPointers fingers;
};

// Makes two pedals of one axis: above 0 it is the throttle, below it the brake.
class AxisToPedals : public engine::Component {
    DESCRIBED(AxisToPedals)

public:
    std::string axis; // keys of temporary properties
    std::string throttle;
    std::string brake;

    void OnCreated() override;

private:
    void Split(const float& value);

    engine::Ref<Nembrio::SmartProperty<float>> throttleProperty;
    engine::Ref<Nembrio::SmartProperty<float>> brakeProperty;
};

} // namespace Steering::UI
