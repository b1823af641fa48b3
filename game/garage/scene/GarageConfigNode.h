#pragma once

#include "game/common/catalogues/ItemsConfigNode.h"
#include "game/garage/scene/GarageInfo.h"

namespace Lotmark::Garage {

// The garages as they are configured, and the vehicles that the player has picked in them. Each app scenario
// saves its own picks.
class GarageConfigNode : public ItemsConfigNode<GarageInfo> {
    DESCRIBED(GarageConfigNode)

public:
    static constexpr std::string_view configKey = "garageConfig";
    std::string Key() const override { return std::string(configKey); }

    static List GetItems(); // those of the current app scenario

    // The vehicle that the player drives; never empty.
    std::string LastSelectedVehicle() const;
    void SetLastSelectedVehicle(const std::string& vehicleId); // the garage then shows it too
    engine::Event<const std::string&> LastSelectedVehicleChanged;

    // The vehicle that the garage shows, by its id or by its key in the store.
    std::string CurrentGarageObjectType() const;
    void SetCurrentGarageObjectType(const std::string& vehicleId);
    std::string CurrentGarageObjectStoreType() const;
    void SetCurrentGarageObjectStoreType(std::string_view storeKey); // an unknown key changes nothing
    engine::Event<const std::string&> CurrentGarageObjectTypeChanged;
};

} // namespace Lotmark::Garage
