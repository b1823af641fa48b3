/*
 * Looks up craftable cars in two layers. The config node searches its own items by their vehicle
 * and logs a miss, while the static catalogue asks GetItem or ContainsItem by id and logs a
 * warning. The getters for crafting data and base values return pointers into the car they found,
 * or null for an unknown id, so callers have to check them and must not keep them longer than the
 * car's entry lives.
 */
#include "game/garage/crafting/CraftingCarsInfo.h"

#include "framework/core/logging/Log.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CraftingCarsConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
    c.FIELD(Vehicle).FIELD(Garage).FIELD(PriceCurrency).FIELD(PriceAmount).FIELD(ReqPart1Name);
    c.FIELD(ReqPart1Quantity).FIELD(ReqPart2Name).FIELD(ReqPart2Quantity).FIELD(ReqPart3Name);
    c.FIELD(ReqPart3Quantity).FIELD(ReqPart4Name).FIELD(ReqPart4Quantity).FIELD(MaxUpgrades);
    c.FIELD(BaseSpeed).FIELD(BaseHandling).FIELD(BaseBraking).FIELD(BaseSpecial).FIELD(Name);
}

// Searches from front to back, so of two items with the same vehicle the earlier one is returned.
// The asker only names the calling method in the log.
Ref<CraftingCarInfo> CraftingCarsConfigNode::Find(std::string_view vehicleId, std::string_view asker) const {
    for (const Ref<CraftingCarInfo>& car : items) {
        if (car->vehicle == vehicleId) return car;
    }
    Nembrio::Log::InfoFormat("CraftingCarConfigNode.{0}: Cannot find vehicle with id: {1}, returning null",
                             asker, vehicleId);
    return nullptr;
}

Ref<CraftingCarInfo> CraftingCarsConfigNode::GetCraftingCar(std::string_view vehicleId) const {
    return Find(vehicleId, "GetCraftingCar");
}

const CraftingData* CraftingCarsConfigNode::GetCraftingData(std::string_view vehicleId) const {
    Ref<CraftingCarInfo> car = Find(vehicleId, "GetCraftingData");
    // The pointer leads into the item itself, not into a copy, and holds only while that item
    // exists.
    return car ? &car->craftingData : nullptr;
}

DESCRIBE(CraftingCarsInfo) {
    c.Base<Nembrio::CoreService>();
}

CraftingCarsInfo::Vehicles CraftingCarsInfo::CrossCheckWithCrafting(Vehicles vehicles) {
    // Null entries are dropped too, and are tested first because the second check reads the id.
    // The remaining vehicles keep their order.
    std::erase_if(vehicles, [](const auto& vehicle) { return !vehicle || !ContainsItem(vehicle->id); });
    return vehicles;
}

std::string CraftingCarsInfo::GetVehicleStoreKey(std::string_view id) {
    // The key itself comes from the vehicles' node; the check limits the answer to cars that can
    // be crafted.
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
