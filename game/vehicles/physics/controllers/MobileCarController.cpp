/*
 * Makes a DriverInput from touches and the tilt of the device. Feel tests each picture against the
 * current touches and sets its opacity at the same time, so asking a button also redraws its
 * state. Pedals count any touch that is still down, gears only one that has just begun. Clutch and
 * starter keep their defaults, zero and false.
 */
#include "game/vehicles/physics/controllers/MobileCarController.h"

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace Kordyn {

using namespace engine;

namespace {

bool IsDown(const Touch& touch) {
    return !touch.IsOver();
}

bool IsNew(const Touch& touch) {
    return touch.phase == TouchPhase::Began;
}

// Whether such a touch lies on the button, which also shows it.
bool Feel(const MobileCarController::TouchButton& button, bool (*counts)(const Touch&)) {
    // A button without a picture is left out before its colour is touched.
    if (!button.texture) return false;
    bool isPressed = std::ranges::any_of(
        input.Touches(), [&](const Touch& touch) { return counts(touch) && button.HitTest(touch.position); });
    button.texture->SetColor(
        button.texture->Color().WithAlpha(isPressed ? button.alphaButtonDown : button.alphaButtonReleased));
    return isPressed;
}

} // namespace

DESCRIBE(MobileCarController::TouchButton) {
    c.FIELD(texture).FIELD(alphaButtonDown).FIELD(alphaButtonReleased);
}

DESCRIBE(MobileCarController) {
    c.Base<CarController>();
    c.FIELD(throttleButton).FIELD(brakeButton).FIELD(handbrakeButton).FIELD(gearUpButton);
    c.FIELD(gearDownButton);
}

bool MobileCarController::TouchButton::HitTest(const Vector2& screenPosition) const {
    // A picture without a canvas cannot be hit either.
    Handle<Canvas> canvas = texture ? texture->Canvas() : nullptr;
    return canvas && texture->Rect().Contains(screenPosition, canvas->PointerCamera());
}

DriverInput MobileCarController::GetInput() {
    return {.throttle = float(Feel(throttleButton, IsDown)),
            .brake = float(Feel(brakeButton, IsDown)),
            .steer = std::clamp(-input.Acceleration().y, -1.0f, 1.0f),
            .handbrake = float(Feel(handbrakeButton, IsDown)),
            .targetGear = GearAfter(Feel(gearUpButton, IsNew), Feel(gearDownButton, IsNew))};
}

} // namespace Kordyn
