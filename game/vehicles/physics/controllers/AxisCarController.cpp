/*
 * Reads the named axes and buttons once a frame and packs them into the DriverInput that
 * CarController::OnFrame works with. The target gear comes from the place of a lever if the
 * drivetrain has a shifter, else from the two shift buttons.
 */
#include "game/vehicles/physics/controllers/AxisCarController.h"

#include "engine/input/Input.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Kordyn {

using namespace engine;

namespace {

// For gearboxes with one reverse gear. A lever that is nowhere stands in neutral.
int GearOfLever() {
    static constexpr std::array places = {"reverse", "neutral", "first", "second",
                                          "third",   "fourth",  "fifth", "sixth"};
    auto held = std::ranges::find_if(places, [](const char* place) { return input.IsButtonHeld(place); });
    // The index is the gear number, so the order of the names matters: "reverse" gives 0,
    // "neutral" 1 and "third" 4. If two are held, the earlier one wins.
    return held == places.end() ? 1 : int(held - places.begin());
}

} // namespace

DESCRIBE(AxisCarController) {
    c.Base<CarController>();
    c.FIELD(throttleAxis).FIELD(brakeAxis).FIELD(steerAxis).FIELD(handbrakeAxis).FIELD(clutchAxis);
    c.FIELD(shiftUpButton).FIELD(shiftDownButton).FIELD(startEngineButton);
}

DriverInput AxisCarController::GetInput() {
    int byButtons = GearAfter(input.ButtonWentDown(shiftUpButton), input.ButtonWentDown(shiftDownButton));
    return {.throttle = input.Axis(throttleAxis),
            .brake = input.Axis(brakeAxis),
            .steer = input.Axis(steerAxis),
            .handbrake = input.Axis(handbrakeAxis),
            .clutch = input.Axis(clutchAxis),
            .startEngine = input.IsButtonHeld(startEngineButton),
            .targetGear = drivetrain->shifter ? GearOfLever() : byButtons};
}

} // namespace Kordyn
