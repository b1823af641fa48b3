#pragma once

#include "game/common/catalogues/Item.h"

namespace Lotmark::Garage {

enum class GarageObjectType : std::int32_t { none = 0, Car = 1, Truck = 2, Bike = 3, Police = 4 };

// A vehicle as the garage shows it.
class GarageObjectInfo : public Item {
    DESCRIBED(GarageObjectInfo)

public:
    std::string id;
    std::string garageObjectStoreItemKey;
    GarageObjectType garageObjectType = GarageObjectType::none;
    std::string imagePath;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return NameKeyOfStoreItem(GarageObjectStoreItemKey()); }
    std::string GarageObjectStoreItemKey() const; // that of its vehicle
};

} // namespace Lotmark::Garage
