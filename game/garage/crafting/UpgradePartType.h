#pragma once

#include "game/common/catalogues/Item.h"

namespace Lotmark::Garage {

// A part of a car that can be upgraded.
class UpgradePartType : public Item {
    DESCRIBED(UpgradePartType)

public:
    std::string id;
    std::string propertyPrefix; // follows the vehicle's id in the key of the saved state
    std::string nameLocaleKey;
    std::string image;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

} // namespace Lotmark::Garage
