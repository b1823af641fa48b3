#pragma once

#include "engine/base/Color.h"
#include "game/common/catalogues/Item.h"

namespace Lotmark::Garage {

// One garage of the catalogue.
class GarageInfo : public Item {
    DESCRIBED(GarageInfo)

public:
    std::string id;
    std::string displayName;
    bool isAvailable = false; // it can be entered
    std::string garageSceneName;
    std::string garageStoreItemKey; // the store item that gives it its name
    std::string garageSymbolResourcesPath;
    std::string garageIconResourcePath;
    engine::Color garageColor;
    std::vector<std::string> carOrder; // ids of its vehicles

    bool carDealer = false;
    std::string carDealerSceneName;
    std::string carDealerIconResourcePath;
    engine::Color carDealerColor;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return NameKeyOfStoreItem(garageStoreItemKey); }
};

} // namespace Lotmark::Garage
