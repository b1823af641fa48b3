#pragma once

namespace Kordyn {

// The parts of a car read what the others left, so their order is fixed: the same inputs then give the same
// drive, also after a rewind. All of them go before the components that only watch a car.

// For being created and started.
struct StartOrder {
    static constexpr int axles = -50;
    static constexpr int model = -45; // moves the wheels that the axles list
    static constexpr int dynamics = -40;
    static constexpr int wheel = -30;
    static constexpr int controller = -20;
    static constexpr int drivetrain = -10;
    static constexpr int profile = -5; // when it is created: all parts exist, none has started
};

// Within a physics step.
struct StepOrder {
    static constexpr int controller = -80;
    static constexpr int trailerBrakes = -75;
    static constexpr int wheel = -70;
    static constexpr int shiftPoints = -65;
    static constexpr int drivetrain = -60;
    static constexpr int dynamics = -50;
    static constexpr int modifier = -40;
    static constexpr int drag = -30;
    static constexpr int wing = -20;
    static constexpr int fuelTank = -10;
};

} // namespace Kordyn
