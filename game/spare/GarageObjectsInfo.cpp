/*
 * Field descriptions for the garage object catalogue, and two lookups that draw on the vehicle
 * catalogue instead of its own items.
 */
#include "game/spare/GarageObjectsInfo.h"

#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageObjectsInfoConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}

DESCRIBE(GarageObjectsInfo) {
    c.Base<Nembrio::CoreService>();
}

std::vector<Ref<VehicleInfo>> GarageObjectsInfo::GetVehicles() {
    return VehiclesInfo::GetAllItems();
}

// An object that is configured only in this catalogue is not found, since the search goes through
// vehicles.
Ref<GarageObjectInfo> GarageObjectsInfo::GetInfoByStoreKey(std::string_view storeKey) {
    Ref<VehicleInfo> vehicle = VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(storeKey);
    return vehicle ? vehicle->garageObjectInfo : nullptr;
}

} // namespace Lotmark::Garage
