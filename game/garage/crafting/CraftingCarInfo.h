#pragma once

#include "game/common/catalogues/Item.h"
#include "game/garage/crafting/UpgradeValues.h"

namespace Lotmark::Garage {

// A car that can be crafted and upgraded.
class CraftingCarInfo : public Item {
    DESCRIBED(CraftingCarInfo)

public:
    std::string id;          // of its vehicle, and of its item in the store
    std::string displayName; // key of a text
    std::string vehicle;
    std::string garage;
    Shop::Cost price; // for the record; what is charged is Price()
    int maxUpgrades = 0;
    std::string renderAssetPath;
    std::string carGarageSymbolAssetPath;
    CraftingData craftingData;
    UpgradeValues baseUpgradeValues;

    CraftingCarInfo() = default;
    // From the cells of a sheet, in the order of the columns of CraftingCarsConfigNode. The vehicle takes the
    // row's name. Throws for a number that is none and for a part that is named twice.
    explicit CraftingCarInfo(std::vector<std::string> row);

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override;
    Shop::Cost Price() const; // of its store item in the default currency; -1 without one
};

} // namespace Lotmark::Garage
