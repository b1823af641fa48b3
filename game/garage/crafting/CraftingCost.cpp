/*
 * Adds up, charges and refunds lists of costs through the store. PayAll tests the whole list
 * before it charges cost by cost, and when a charge fails it passes the earlier ones to ReturnAll.
 */
#include "game/garage/crafting/CraftingCost.h"

#include "engine/reflect/Describe.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"

namespace Lotmark::Garage {

DESCRIBE(CraftingCost) {
    c.Base<Shop::Cost>();
}

DESCRIBE(CraftingData) {
    c.FIELD(costs);
}

CraftingCost::CraftingCost(std::string currency, int amount) {
    currencyId = std::move(currency);
    currencyValue = amount;
}

CraftingCost::CraftingCost(const std::pair<std::string, int>& currencyAndAmount) {
    const auto& [currency, amount] = currencyAndAmount;
    // An undefined currency is only logged, and the cost keeps its default values.
    if (Core::Store()->IsCurrencyDefined(currency))
        *this = CraftingCost(currency, amount);
    else
        Nembrio::Log::InfoFormat("CraftingCost.CraftingCost: There is no currency named: {0}", currency);
}

CraftingData::CraftingData(const engine::OrderedMap<std::string, int>& amounts) {
    for (const auto& [currency, amount] : amounts) costs.emplace_back(std::pair(currency, amount));
}

CraftingCosts Unaffordable(const CraftingCosts& costs) {
    CraftingCosts sums;
    for (const CraftingCost& cost : costs) {
        auto sum = std::ranges::find(sums, cost.currencyId, &CraftingCost::currencyId);
        if (sum == sums.end()) sum = sums.insert(sum, CraftingCost(cost.currencyId, 0));
        // Costs are summed by currency because each may be affordable alone but not together: 30
        // and 50 of one currency are tested as 80. A negative amount counts as 0, so it cannot
        // lower the sum.
        sum->currencyValue += std::max(cost.currencyValue, 0);
    }
    std::erase_if(sums, [](const CraftingCost& sum) { return sum.IsAffordable(); });
    return sums;
}

bool PayAll(const CraftingCosts& costs) {
    if (!AreAffordable(costs)) return false;
    CraftingCosts paid;
    for (const CraftingCost& cost : costs) {
        // Amounts of zero or less are not charged. They still enter paid, where ReturnAll passes
        // over them by the same test.
        if (cost.currencyValue > 0 && !cost.ReduceCost()) {
            ReturnAll(paid);
            return false;
        }
        paid.push_back(cost);
    }
    return true;
}

void ReturnAll(const CraftingCosts& paid) {
    for (const CraftingCost& cost : paid) {
        if (cost.currencyValue > 0 && Core::Store()->IsCurrencyConsumable(cost.currencyId)) cost.ReturnCost();
    }
}

} // namespace Lotmark::Garage
