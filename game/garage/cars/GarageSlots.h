#pragma once

#include <string>
#include <vector>

namespace Lotmark::Garage {

// Which car belongs in each bay of a garage with a dealer, and whether it has been put there.
struct GarageSlots {
    std::vector<std::string> carsInSlots;
    std::vector<bool> emptySlots;

    // Those of the current garage. Whatever was saved, each car of the order has exactly one bay.
    static GarageSlots Load(const std::vector<std::string>& carOrder);
    void Save() const;

    GarageSlots FittedTo(const std::vector<std::string>& carOrder) const;
};

} // namespace Lotmark::Garage
