#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/CoreService.h"
#include "game/garage/scene/GarageConfigNode.h"

namespace Lotmark::Garage {

// Knows in which garage the player is and what he has picked: GarageModule::config->LastSelectedVehicle().
class GarageModule : public Nembrio::CoreService {
    DESCRIBED(GarageModule)

public:
    inline static engine::Ref<GarageConfigNode> config;
    inline static engine::Ref<Nembrio::SmartProperty<int>>
        currentGarageIndex; // in GarageConfigNode::GetItems

    // None for an unknown garage or vehicle.
    static engine::Ref<GarageInfo> GetGarageInfo(std::string_view key);
    static engine::Ref<GarageInfo> GetGarageInfoByVehicleStoreKey(std::string_view storeKey);

protected:
    void Initialize() override;
    void Deinitialize() override;
};

} // namespace Lotmark::Garage
