#pragma once

#include "game/vehicles/physics/controllers/CarController.h"

namespace Kordyn {

// Steers by where the mouse is in the window; its buttons are throttle, brake and handbrake.
class MouseCarController : public CarController {
    DESCRIBED(MouseCarController)

public:
    std::string clutchAxis = "Clutch";
    std::string shiftUpButton = "ShiftUp";
    std::string shiftDownButton = "ShiftDown";
    std::string startEngineButton = "StartEngine";

protected:
    DriverInput GetInput() override;
};

} // namespace Kordyn
