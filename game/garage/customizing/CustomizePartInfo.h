#pragma once

#include "game/common/catalogues/Item.h"
#include "game/garage/crafting/CraftingCost.h"

namespace Lotmark::Garage {

// A part that changes the looks of one car.
class CustomizePartInfo : public Item {
    DESCRIBED(CustomizePartInfo)

public:
    std::string id;
    std::string displayName; // key of a text
    std::string vehicleID;
    std::string typeS; // the id of its type
    CraftingCosts costs;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return displayName; }
    bool IsFree() const;
    bool IsBought() const;
    void CheckIfFree();             // one that costs nothing counts as bought from now on
    bool IsAffordable() const;      // if not, a popup says what is missing
    [[nodiscard]] bool Buy();       // pays all and is saved in this frame, or changes nothing
    [[nodiscard]] bool TryBuying(); // as the player does it: once, and the economy hears of it
};

} // namespace Lotmark::Garage
