/*
 * Makes a DriverInput from the mouse and a few named buttons. The pedals are mouse buttons, so
 * they are either 0 or 1, and CarController smooths them if smoothInput is set.
 */
#include "game/vehicles/physics/controllers/MouseCarController.h"

#include "engine/input/Input.h"
#include "engine/render/Screen.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(MouseCarController) {
    c.Base<CarController>();
    c.FIELD(clutchAxis).FIELD(shiftUpButton).FIELD(shiftDownButton).FIELD(startEngineButton);
}

DriverInput MouseCarController::GetInput() {
    return {.throttle = float(input.IsHeld(MouseButton::Left)),
            .brake = float(input.IsHeld(MouseButton::Right)),
            .steer = 2 * input.MousePosition().x / float(Screen::Width()) - 1,
            .handbrake = float(input.IsHeld(MouseButton::Middle)),
            .clutch = input.Axis(clutchAxis),
            .startEngine = input.ButtonWentDown(startEngineButton),
            .targetGear =
                GearAfter(input.ButtonWentDown(shiftUpButton), input.ButtonWentDown(shiftDownButton))};
}

} // namespace Kordyn
