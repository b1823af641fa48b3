#pragma once

#include "game/garage/crafting/CraftingCost.h"

#include <span>

namespace Lotmark::Garage {

// How good a car is, each figure from 0 to 1; or what one upgrade level adds to them, and what it costs.
struct UpgradeValues {
    float speed = 0;
    float handling = 0;
    float braking = 0;
    float special = 0;
    CraftingCosts partsCosts;
    CraftingCost currencyCost;

    UpgradeValues() = default;
    // The four figures in the order above. With fewer, everything stays empty.
    explicit UpgradeValues(std::span<const float> values, CraftingCosts parts = {},
                           CraftingCost currency = {});

    UpgradeValues AddValues(const UpgradeValues& other) const; // without costs
};

std::string PercentText(float figure); // as players read it: 0.734 is "73"

} // namespace Lotmark::Garage
