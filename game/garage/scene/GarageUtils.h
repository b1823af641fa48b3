#pragma once

#include <string_view>

namespace Lotmark::Garage {

// What the rest of the game asks of the garage.
class GarageUtils {
public:
    static bool IsCarForRent(std::string_view vehicleId);
    static void ReturnToGameFromCarDealer(); // with the last selected vehicle
};

} // namespace Lotmark::Garage
