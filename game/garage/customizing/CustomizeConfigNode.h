#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/garage/customizing/CustomizePartInfo.h"

namespace Lotmark::Garage {

// How rare a part for customising is.
class CustomizePartRarity : public Item {
    DESCRIBED(CustomizePartRarity)

public:
    std::string id;
    std::string nameLocaleKey;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

// What cars can be customised with.
class CustomizeConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(CustomizeConfigNode)

public:
    static constexpr std::string_view configKey = "CustomizeConfig";
    std::string Key() const override { return std::string(configKey); }

    std::vector<engine::Ref<CustomizePartInfo>> items;
    std::vector<engine::Ref<CustomizePartRarity>> rarities;

    // In the order of the vehicle's `availableParts`, with none for an unknown id.
    static std::vector<engine::Ref<CustomizePartInfo>> GetAvailableVehiclesParts(std::string_view vehicleId);
};

} // namespace Lotmark::Garage
