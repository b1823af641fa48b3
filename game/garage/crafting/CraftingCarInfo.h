#pragma once

#include "game/common/catalogues/Item.h"

namespace Lotmark::Garage {

// So many of one part or currency.
struct CraftingCost {
    std::string currencyId;
    int currencyValue = 0;
};

// All that crafting a car takes.
struct CraftingData {
    std::vector<CraftingCost> costs;
};

// How good a car is, each from 0 to 1.
struct UpgradeValues {
    float speed = 0;
    float handling = 0;
    float braking = 0;
    float special = 0;
};

// A car that can be crafted.
class CraftingCarInfo : public Item {
    DESCRIBED(CraftingCarInfo)

public:
    std::string id; // of its vehicle
    std::string renderAssetPath;
    CraftingData craftingData;
    UpgradeValues baseUpgradeValues;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override;
};

} // namespace Lotmark::Garage
