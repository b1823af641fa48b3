/*
 * Builds the four figures of a car or level, adds them up and turns them into text for display.
 */
#include "game/garage/crafting/UpgradeValues.h"

#include "engine/reflect/Describe.h"
#include "framework/core/logging/Log.h"

#include <array>
#include <cmath>

namespace Lotmark::Garage {

DESCRIBE(UpgradeValues) {
    c.FIELD(speed).FIELD(handling).FIELD(braking).FIELD(special).FIELD(partsCosts).FIELD(currencyCost);
}

UpgradeValues::UpgradeValues(std::span<const float> values, CraftingCosts parts, CraftingCost currency) {
    // Checked before values[3] is read; on failure the costs are dropped too.
    if (values.size() < 4) {
        Nembrio::Log::Info("UpgradeValues constructor: Uncomplete values array, less than 4 ");
        return;
    }
    speed = values[0];
    handling = values[1];
    braking = values[2];
    special = values[3];
    partsCosts = std::move(parts);
    currencyCost = std::move(currency);
}

// Passes no costs on, so the sum has empty ones whatever the operands held.
UpgradeValues UpgradeValues::AddValues(const UpgradeValues& other) const {
    return UpgradeValues(std::array{speed + other.speed, handling + other.handling, braking + other.braking,
                                    special + other.special});
}

// Rounds to the nearest whole number: 0.126 becomes 12.6 and then "13".
std::string PercentText(float figure) {
    return std::to_string(std::lround(figure * 100));
}

} // namespace Lotmark::Garage
