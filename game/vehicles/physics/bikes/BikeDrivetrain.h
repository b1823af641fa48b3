#pragma once

#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Kordyn {

// Drives the rear wheel, whatever layout is asked for.
class BikeDrivetrain : public Drivetrain {
    DESCRIBED(BikeDrivetrain)

public:
    void SetTransmission(Transmissions) override { Drivetrain::SetTransmission(Transmissions::RWD); }
};

} // namespace Kordyn
