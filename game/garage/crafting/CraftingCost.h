#pragma once

#include "engine/base/OrderedMap.h"
#include "game/store/Cost.h"

#include <vector>

namespace Lotmark::Garage {

// So many of one part or currency.
struct CraftingCost : Shop::Cost {
    CraftingCost() = default;
    explicit CraftingCost(const Shop::Cost& other) : Shop::Cost(other) {}
    CraftingCost(std::string currency, int amount);
    // Stays empty when the store has no such currency.
    explicit CraftingCost(const std::pair<std::string, int>& currencyAndAmount);
};

using CraftingCosts = std::vector<CraftingCost>;

// These three count all costs in one currency together. An empty cost can never be paid.
CraftingCosts Unaffordable(const CraftingCosts& costs);
inline bool AreAffordable(const CraftingCosts& costs) {
    return Unaffordable(costs).empty();
}
[[nodiscard]] bool PayAll(const CraftingCosts& costs); // or nothing
void ReturnAll(const CraftingCosts& paid);

// The parts that crafting a car takes.
struct CraftingData {
    CraftingCosts costs;

    CraftingData() = default;
    explicit CraftingData(const engine::OrderedMap<std::string, int>& amounts); // by currency
};

} // namespace Lotmark::Garage
