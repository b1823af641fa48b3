/*
 * Describes the garage's view of a vehicle and finds its store key through the vehicle that holds
 * it.
 */
#include "game/common/catalogues/GarageObjectInfo.h"

#include "game/common/catalogues/VehiclesInfoConfigNode.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageObjectType) {
    c.VALUE(none).VALUE(Car).VALUE(Truck).VALUE(Bike).VALUE(Police);
}

DESCRIBE(GarageObjectInfo) {
    c.Base<Item>().FIELD(id).FIELD(garageObjectStoreItemKey).FIELD(garageObjectType).FIELD(imagePath);
}

// The object's own key counts only when no vehicle now in the catalogue holds this very object; a
// found vehicle's key is taken even when it is empty.
std::string GarageObjectInfo::GarageObjectStoreItemKey() const {
    Ref<VehicleInfo> vehicle = VehiclesInfoConfigNode::GetVehicleByGarageObjectInfo(*this);
    return vehicle ? vehicle->vehicleStoreItemKey : garageObjectStoreItemKey;
}

} // namespace Lotmark::Garage
