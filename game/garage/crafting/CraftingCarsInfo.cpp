#include "game/garage/crafting/CraftingCarsInfo.h"

#include "framework/core/logging/Log.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CraftingCarsConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}

DESCRIBE(CraftingCarsInfo) {
    c.Base<Nembrio::CoreService>();
}

std::string CraftingCarsInfo::GetVehicleStoreKey(std::string_view id) {
    if (ContainsItem(id)) return VehiclesInfoConfigNode::GetVehicleStoreKey(id);
    Nembrio::Log::WarningFormat(
        "VehiclesInfo.GetVehicleStoreKey no vehicle with id: {0}, returning Empty string", id);
    return "";
}

Ref<CraftingCarInfo> CraftingCarsInfo::GetCraftingCar(std::string_view id) {
    Ref<CraftingCarInfo> car = GetItem(id);
    if (!car)
        Nembrio::Log::WarningFormat(
            "VehiclesInfo.GetVehicleCraftingData no vehicle with id: {0}, returning null", id);
    return car;
}

const CraftingData* CraftingCarsInfo::GetVehicleCraftingData(std::string_view id) {
    Ref<CraftingCarInfo> car = GetCraftingCar(id);
    return car ? &car->craftingData : nullptr;
}

const UpgradeValues* CraftingCarsInfo::GetBaseValues(std::string_view id) {
    Ref<CraftingCarInfo> car = GetCraftingCar(id);
    return car ? &car->baseUpgradeValues : nullptr;
}

} // namespace Lotmark::Garage
