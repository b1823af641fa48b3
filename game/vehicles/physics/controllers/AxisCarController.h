/*
 * Declares a controller whose wishes come from named axes and buttons. The names are fields of
 * each object and are looked up anew every frame, so a changed name counts from the next frame on.
 */
#pragma once

#include "game/vehicles/physics/controllers/CarController.h"

namespace Kordyn {

// Drives by keyboard or gamepad, through the names of content/input/bindings.xml.
class AxisCarController : public CarController {
    DESCRIBED(AxisCarController)

public:
    std::string throttleAxis = "Throttle";
    std::string brakeAxis = "Brake";
    std::string steerAxis = "Horizontal";
    std::string handbrakeAxis = "Handbrake";
    std::string clutchAxis = "Clutch";
    std::string shiftUpButton = "ShiftUp";
    std::string shiftDownButton = "ShiftDown";
    std::string startEngineButton = "StartEngine";

protected:
    DriverInput GetInput() override;
};

} // namespace Kordyn
