#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// The player's vehicle as the rest of the game knows it: a car alone, or a truck with its trailers.
class CompoundVehicle : public engine::Component {
    DESCRIBED(CompoundVehicle)

public:
    const std::string& VehicleID() const { return vehicleID; } // in the catalogue

private:
    std::string vehicleID;
};

} // namespace Lotmark
