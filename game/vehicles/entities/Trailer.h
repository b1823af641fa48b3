#pragma once

#include "game/vehicles/entities/Vehicle.h"

namespace Lotmark {

// A vehicle that is towed. It stands below the same object as its truck.
class Trailer : public Vehicle {
    DESCRIBED(Trailer)

public:
    int index = 0; // its place behind the truck
};

} // namespace Lotmark
