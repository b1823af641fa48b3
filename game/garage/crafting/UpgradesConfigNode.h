#pragma once

#include "game/garage/crafting/CraftingNode.h"
#include "game/garage/crafting/UpgradeValues.h"

namespace Lotmark::Garage {

// The upgrade levels of one car.
struct CarUpgrades {
    std::string vehicleId;
    int idleBonus = 0;                   // what it adds to the idle income at its maximum
    std::vector<UpgradeValues> upgrades; // the first is level 1

    CarUpgrades() = default;
    explicit CarUpgrades(std::string vehicle) : vehicleId(std::move(vehicle)) {}
    // With one level.
    CarUpgrades(std::string vehicle, std::span<const float> values, CraftingCosts parts,
                CraftingCost currency, int bonus);
};

// What each upgrade level of each car adds and costs. Levels count from 1; one that a car does not have adds
// nothing and has empty costs.
class UpgradesConfigNode : public CraftingNode<UpgradesConfigNode> {
    DESCRIBED(UpgradesConfigNode)

public:
    static constexpr std::string_view configKey = "UpgradesConfig";
    static constexpr int nextLevel = -1; // in place of a level: the one after the car's present one

    std::vector<CarUpgrades> carUpgrades;
    // The columns of a sheet from which that list may have come; the game does not read them.
    std::vector<std::string> CarID, UpgradeNr, Speed, Braking, Handling, Special, ReqPart1Name,
        ReqPart1Quantity, ReqPart2Name, ReqPart2Quantity, ReqPart3Name, ReqPart3Quantity, ReqPart4Name,
        ReqPart4Quantity, PriceName, PriceAmount, IdleBonus;

    const CarUpgrades* GetCarUpgrades(std::string_view vehicleId) const; // none for any other car
    int GetCarIdleBonus(std::string_view vehicleId) const;

    UpgradeValues GetUpgradeValuesDifference(const std::string& vehicleId, int level) const;
    UpgradeValues GetUpgradeValuesSummary(const std::string& vehicleId, int level) const; // the car there
    CraftingCosts GetUpgradePartsCosts(const std::string& vehicleId, int level) const;
    CraftingCost GetUpgradeCurrencyCost(const std::string& vehicleId, int level) const;

private:
    UpgradeValues ValuesOfLevel(const std::string& vehicleId, int level, std::string_view asker) const;
};

} // namespace Lotmark::Garage
