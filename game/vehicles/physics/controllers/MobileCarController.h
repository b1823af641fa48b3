#pragma once

#include "game/vehicles/physics/controllers/CarController.h"

namespace engine {
class Graphic;
}

namespace Kordyn {

// Steers by the tilt of the device; pedals and gears are pictures on the screen.
class MobileCarController : public CarController {
    DESCRIBED(MobileCarController)

public:
    struct TouchButton {
        engine::Handle<engine::Graphic> texture; // without one it is never pressed
        float alphaButtonDown = 0.2f;
        float alphaButtonReleased = 0.3f;

        bool HitTest(const engine::Vector2& screenPosition) const;
    };

    TouchButton throttleButton;
    TouchButton brakeButton;
    TouchButton handbrakeButton;
    TouchButton gearUpButton;
    TouchButton gearDownButton;

protected:
    DriverInput GetInput() override;
};

} // namespace Kordyn
