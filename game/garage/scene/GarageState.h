#pragma once

#include <cstdint>

namespace Lotmark::Garage {

// What the player is doing in a garage.
enum class GarageState : std::int32_t {
    Overview = 0,
    FocusCar = 1,
    Dealer = 2,
    SlotSelect = 3, // he chooses the bay for the car that he picked at the dealer
    Customize = 4,
    PartCustomization = 5
};

// How the objects of a garage come and go. On a list, `animator` stands for the configured way.
enum class GarageAnimationType : std::int32_t { animator = 0, transition = 1, replace = 2 };

} // namespace Lotmark::Garage
