#pragma once

#include "game/common/catalogues/Catalogue.h"
#include "game/common/catalogues/GarageObjectInfo.h"
#include "game/common/catalogues/ItemsConfigNode.h"

namespace Lotmark {
class VehicleInfo;
}

namespace Lotmark::Garage {

// Garage objects that are configured apart from the vehicles.
class GarageObjectsInfoConfigNode : public ItemsConfigNode<GarageObjectInfo> {
    DESCRIBED(GarageObjectsInfoConfigNode)

public:
    static constexpr std::string_view configKey = "garage_objectsInfo";
    std::string Key() const override { return std::string(configKey); }
};

// The catalogue of garage objects.
class GarageObjectsInfo : public Catalogue<GarageObjectsInfo, GarageObjectsInfoConfigNode> {
    DESCRIBED(GarageObjectsInfo)

public:
    static std::vector<engine::Ref<VehicleInfo>> GetVehicles();
    // Of its vehicle, or none.
    static engine::Ref<GarageObjectInfo> GetInfoByStoreKey(std::string_view storeKey);
};

} // namespace Lotmark::Garage
