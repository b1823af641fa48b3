/*
 * Answers what an upgrade level adds and costs, from a table per car. The questions about a single
 * level all pass through ValuesOfLevel, which settles nextLevel and checks the range. The summary
 * instead starts from the car's base values and adds level after level. The present level and the
 * base values come from CarStateManager, so answers for nextLevel change as the player upgrades.
 */
#include "game/garage/crafting/UpgradesConfigNode.h"

#include "framework/core/logging/Log.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarsInfo.h"

namespace Lotmark::Garage {

using namespace engine;
using Nembrio::Log;

DESCRIBE(CarUpgrades) {
    c.FIELD(vehicleId).FIELD(idleBonus).FIELD(upgrades);
}

DESCRIBE(UpgradesConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(carUpgrades);
    c.FIELD(CarID).FIELD(UpgradeNr).FIELD(Speed).FIELD(Braking).FIELD(Handling).FIELD(Special);
    c.FIELD(ReqPart1Name).FIELD(ReqPart1Quantity).FIELD(ReqPart2Name).FIELD(ReqPart2Quantity);
    c.FIELD(ReqPart3Name).FIELD(ReqPart3Quantity).FIELD(ReqPart4Name).FIELD(ReqPart4Quantity);
    c.FIELD(PriceName).FIELD(PriceAmount).FIELD(IdleBonus);
}

CarUpgrades::CarUpgrades(std::string vehicle, std::span<const float> values, CraftingCosts parts,
                         CraftingCost currency, int bonus)
    : vehicleId(std::move(vehicle)),
      idleBonus(bonus), upgrades{UpgradeValues(values, std::move(parts), std::move(currency))} {}

// The pointer leads into carUpgrades and holds only while that list is unchanged. If a car is
// listed twice, the first entry counts.
const CarUpgrades* UpgradesConfigNode::GetCarUpgrades(std::string_view vehicleId) const {
    auto found = std::ranges::find(carUpgrades, vehicleId, &CarUpgrades::vehicleId);
    return found == carUpgrades.end() ? nullptr : &*found;
}

int UpgradesConfigNode::GetCarIdleBonus(std::string_view vehicleId) const {
    const CarUpgrades* table = GetCarUpgrades(vehicleId);
    return table ? table->idleBonus : 0;
}

// The asker serves only to name the calling method in the log.
UpgradeValues UpgradesConfigNode::ValuesOfLevel(const std::string& vehicleId, int level,
                                                std::string_view asker) const {
    // For a car at level 2 this asks for level 3.
    if (level == nextLevel) level = CarStateManager::GetVehicleUpgradeNumber(vehicleId) + 1;
    Ref<CraftingCarInfo> car = CraftingCarsInfo::GetItem(vehicleId);
    const CarUpgrades* table = GetCarUpgrades(vehicleId);
    // The lower of the car's own maximum and the length of its table is the limit: with a maximum
    // of 5 and four entries, level 4 reads upgrades[3] and level 5 gives zero values.
    if (car && table && level >= 1 && level <= std::min(car->maxUpgrades, int(table->upgrades.size())))
        return table->upgrades[level - 1];
    Log::InfoFormat("{0} vehicle can't be upgraded anymore, returning zero values.", asker);
    return {};
}

UpgradeValues UpgradesConfigNode::GetUpgradeValuesDifference(const std::string& vehicleId, int level) const {
    Log::InfoFormat("GetUpgradeValuesDifference, number: {0}", level);
    return ValuesOfLevel(vehicleId, level, "GetUpgradeValuesDifference");
}

UpgradeValues UpgradesConfigNode::GetUpgradeValuesSummary(const std::string& vehicleId, int level) const {
    if (level == nextLevel) {
        level = CarStateManager::GetVehicleUpgradeNumber(vehicleId);
        // A car at its maximum stays at its present level, so its summary is the car as it is.
        if (!CarStateManager::IsVehicleMaxUpgraded(vehicleId)) ++level;
    }
    UpgradeValues sum = CarStateManager::GetVehicleBaseValues(vehicleId);
    const CarUpgrades* table = GetCarUpgrades(vehicleId);
    // A base speed of 0.4 with levels that add 0.05 and 0.1 gives 0.55 at level 2. Level 0 leaves
    // the base values, and a level beyond the table adds just the entries there are.
    for (int i = 0; table && i < std::min(level, int(table->upgrades.size())); ++i)
        sum = sum.AddValues(table->upgrades[i]);
    return sum;
}

CraftingCosts UpgradesConfigNode::GetUpgradePartsCosts(const std::string& vehicleId, int level) const {
    return ValuesOfLevel(vehicleId, level, "GetUpgradePartsCosts").partsCosts;
}

CraftingCost UpgradesConfigNode::GetUpgradeCurrencyCost(const std::string& vehicleId, int level) const {
    return ValuesOfLevel(vehicleId, level, "GetUpgradeCurrencyCost").currencyCost;
}

} // namespace Lotmark::Garage
