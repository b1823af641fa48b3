#pragma once

#include "game/controls/InputControll.h"
#include "game/controls/hud/HeldPointers.h"

namespace Steering::UI {

// Is turned with the pointer, and returns by itself. Full lock clockwise gives 1.
class SteeringWheel : public InputControl<float>, public engine::EventHandler {
    DESCRIBED(SteeringWheel)

public:
    float maximumAngle = 540;                    // degrees each way
    float returnTime = 1;                        // seconds from full lock; each car brings its own
    engine::Handle<engine::RectTransform> model; // turns about its place

    float CurrentAngle() const { return currentAngle; } // degrees, counter-clockwise

    void OnCreated() override;
    void OnFrame() override;
    void OnPotentialDrag(engine::PointerEvent& e) override { e.usesThreshold = false; }
    void OnDragBegin(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override;
    void OnDragEnd(engine::PointerEvent& e) override;

protected:
    void Rest() override;

private:
    struct Return {
        float fromAngle = 0;
        float fromShownAngle = 0;
        float seconds = 0;
        float passed = 0;
    };

    void HandleCarLoaded();
    void HandleGameFinished();
    engine::Vector2 FromCentre(const engine::PointerEvent& e) const; // pixels
    void RotateBack();
    void ShowAngle(float degrees);

    float currentAngle = 0;
    float shownAngle = 0; // trails it
    HeldPointers fingers;
    engine::Vector2 lastGrip; // of the last one
    std::optional<Return> returning;
};

} // namespace Steering::UI
