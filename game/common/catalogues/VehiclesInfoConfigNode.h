#pragma once

#include "game/common/catalogues/ItemsConfigNode.h"
#include "game/common/catalogues/VehicleInfo.h"

namespace engine {
class Sprite;
}

namespace Lotmark {

class AppScenario;

// The vehicles as they are configured. Its static look-ups see those of the current app scenario, and answer
// none or an empty text for any other.
class VehiclesInfoConfigNode : public ItemsConfigNode<VehicleInfo> {
    DESCRIBED(VehiclesInfoConfigNode)

public:
    static constexpr std::string_view configKey = "lotmark_vehiclesInfo";
    std::string Key() const override { return std::string(configKey); }

    engine::Ref<VehicleInfo> GetVehicleInfo(std::string_view id) const { return FindByID(items, id); }
    const List& InitGameMode(const AppScenario& scenario); // leaves the scenario's vehicles in `items`

    static engine::Ref<VehicleInfo> GetVehicleInfoStatic(std::string_view id);
    static engine::Ref<VehicleInfo> GetVehicleInfoByStoreKey(std::string_view storeKey);
    static std::string GetVehicleStoreKey(std::string_view id);
    static int GetVehicleIndex(std::string_view vehicleId); // 0 for an unknown one
    static engine::Ref<engine::Sprite> GetVehicleRender(std::string_view id);
    static std::vector<std::string> GetStrings(); // the ids of those that a garage offers

    static bool GarageObjectsExists(std::string_view vehicleId);
    static engine::Ref<Garage::GarageObjectInfo> GetGarageObject(std::string_view vehicleId);
    static engine::Ref<VehicleInfo> GetVehicleByGarageObjectInfo(const Garage::GarageObjectInfo& info);
    // The first of a type, by the type's name: "Truck".
    static engine::Ref<VehicleInfo> GetVehicleByGarageObjectType(std::string_view typeName);
    static engine::Ref<Garage::GarageObjectInfo>
    GetGarageObjectInfoByGarageObjectType(std::string_view typeName);
    static std::vector<engine::Ref<Garage::GarageObjectInfo>> GetAllGarageObjectsInfos();
    static std::vector<std::string> GetAllGarageObjectsInfosInStrings();
};

} // namespace Lotmark
