#pragma once

#include "engine/base/Color.h"
#include "game/common/catalogues/Item.h"

namespace engine {
class Sprite;
}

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
    std::string DealerNameKey() const;
    std::string DisplayNameKey() const override { return NameKeyOfStoreItem(garageStoreItemKey); }

    // None where the path is empty.
    engine::Ref<engine::Sprite> GarageSymbol() const;
    engine::Ref<engine::Sprite> GarageIcon() const;
    engine::Ref<engine::Sprite> CarDealerIcon() const;

    // As configured, without the cars that have left this garage, and with its new ones at the end.
    const std::vector<std::string>& CarOrder();
    bool RentsOut() const; // its cars never become the player's
};

} // namespace Lotmark::Garage
