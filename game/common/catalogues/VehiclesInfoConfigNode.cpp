/*
 * Narrows the configured vehicles to an app scenario and answers look-ups by id, store key, garage
 * object or type. Two sets of data are involved: InitGameMode works on this node's own `items`,
 * while the static look-ups read the group that VehiclesInfo holds. Narrowing one leaves the other
 * as it was, so a change of scenario has to reach both.
 */
#include "game/common/catalogues/VehiclesInfoConfigNode.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "framework/core/logging/Log.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/AppScenario.h"

namespace Lotmark {

using namespace engine;
using Garage::GarageObjectInfo;

DESCRIBE(VehiclesInfoConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}

// Can be called again for another scenario, because the list is made whole before it is narrowed.
// With a, b and c configured, a scenario of b leaves b; a later one of c restores all three from
// the backup and leaves c. Without RestoreItems the second call would search b alone and leave
// nothing.
const VehiclesInfoConfigNode::List& VehiclesInfoConfigNode::InitGameMode(const AppScenario& scenario) {
    BackupItems();
    RestoreItems();
    // The test for null has to come first, since the id is read through the pointer.
    std::erase_if(items,
                  [&](const auto& vehicle) { return !vehicle || !scenario.IsVehicleAvailable(vehicle->id); });
    return items;
}

Ref<VehicleInfo> VehiclesInfoConfigNode::GetVehicleInfoStatic(std::string_view id) {
    return VehiclesInfo::GetItem(id);
}

Ref<VehicleInfo> VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(std::string_view storeKey) {
    return VehiclesInfo::FindItem(
        [&](const VehicleInfo& vehicle) { return vehicle.vehicleStoreItemKey == storeKey; });
}

std::string VehiclesInfoConfigNode::GetVehicleStoreKey(std::string_view id) {
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(id);
    return vehicle ? vehicle->vehicleStoreItemKey : "";
}

// The position counts within the group as it is now, so it can change with the scenario. The first
// vehicle has 0 too; a caller who must tell it from an unknown one can ask GarageObjectsExists.
int VehiclesInfoConfigNode::GetVehicleIndex(std::string_view vehicleId) {
    std::vector<std::string> ids = VehiclesInfo::GetAllIDs();
    if (auto found = std::ranges::find(ids, vehicleId); found != ids.end()) return int(found - ids.begin());
    Nembrio::Log::Info(
        "VehiclesInfoConfigNode.GetVehicleIndex;  Cant find vehicle with given id, returning 0");
    return 0;
}

Ref<Sprite> VehiclesInfoConfigNode::GetVehicleRender(std::string_view id) {
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(id);
    return vehicle ? resources.Load<Sprite>(vehicle->renderAssetPath) : nullptr;
}

std::vector<std::string> VehiclesInfoConfigNode::GetStrings() {
    return VehiclesInfo::FindIDs([](const VehicleInfo& vehicle) { return !vehicle.garage.empty(); });
}

bool VehiclesInfoConfigNode::GarageObjectsExists(std::string_view vehicleId) {
    return VehiclesInfo::ContainsItem(vehicleId);
}

Ref<GarageObjectInfo> VehiclesInfoConfigNode::GetGarageObject(std::string_view vehicleId) {
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(vehicleId);
    return vehicle ? vehicle->garageObjectInfo : nullptr;
}

// Compares addresses, not ids: a copy of a garage object with equal fields finds no vehicle.
Ref<VehicleInfo> VehiclesInfoConfigNode::GetVehicleByGarageObjectInfo(const GarageObjectInfo& info) {
    return VehiclesInfo::FindItem(
        [&](const VehicleInfo& vehicle) { return vehicle.garageObjectInfo.Get() == &info; });
}

// The name becomes an enum value, the value a list of ids, and the first id a vehicle: "Truck"
// gives 2, then the first truck in catalogue order. An unknown name and a type without vehicles
// both give none.
Ref<VehicleInfo> VehiclesInfoConfigNode::GetVehicleByGarageObjectType(std::string_view typeName) {
    const EnumerationMember* type = ClassOf<Garage::GarageObjectType>().FindMember(typeName);
    if (!type) return nullptr;
    std::vector<std::string> ids = VehiclesInfo::GetVehiclesByCarType(Garage::GarageObjectType(type->value));
    return ids.empty() ? nullptr : VehiclesInfo::GetItem(ids.front());
}

Ref<GarageObjectInfo>
VehiclesInfoConfigNode::GetGarageObjectInfoByGarageObjectType(std::string_view typeName) {
    Ref<VehicleInfo> vehicle = GetVehicleByGarageObjectType(typeName);
    return vehicle ? vehicle->garageObjectInfo : nullptr;
}

// Vehicles without a garage object are skipped, so positions here need not match those of
// GetVehicleIndex.
std::vector<Ref<GarageObjectInfo>> VehiclesInfoConfigNode::GetAllGarageObjectsInfos() {
    std::vector<Ref<GarageObjectInfo>> infos;
    for (const Ref<VehicleInfo>& vehicle : VehiclesInfo::GetAllItems()) {
        if (vehicle->garageObjectInfo) infos.push_back(vehicle->garageObjectInfo);
    }
    return infos;
}

std::vector<std::string> VehiclesInfoConfigNode::GetAllGarageObjectsInfosInStrings() {
    std::vector<std::string> ids;
    for (const Ref<GarageObjectInfo>& info : GetAllGarageObjectsInfos()) ids.push_back(info->id);
    return ids;
}

} // namespace Lotmark
