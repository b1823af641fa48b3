#include "game/garage/scene/GarageConfigNode.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/scene/GaragesInfo.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}

namespace {

constexpr const char* drivenVehicleKey = "LastSelectedCar";
constexpr const char* shownVehicleKey = "CurrentGarageObjectType";

// Asked for each time, because the prefix changes with the scenario.
Ref<Nembrio::SmartProperty<std::string>> PickedVehicle(const char* key) {
    return Core::Data()->GetProperty<std::string>(MiscConfigNode::GetScenarioPrefix() + key,
                                                  MiscConfigNode::Config()->DefaultVehicle,
                                                  Core::Data()->DefaultLocalContainerKey());
}

} // namespace

GarageConfigNode::List GarageConfigNode::GetItems() {
    return GaragesInfo::GetAllItems();
}

std::string GarageConfigNode::LastSelectedVehicle() const {
    auto picked = PickedVehicle(drivenVehicleKey);
    if (picked->Value().empty()) picked->SetValue(MiscConfigNode::Config()->DefaultVehicle);
    return picked->Value();
}

void GarageConfigNode::SetLastSelectedVehicle(const std::string& vehicleId) {
    if (vehicleId == LastSelectedVehicle()) return;
    PickedVehicle(drivenVehicleKey)->SetValue(vehicleId);
    SetCurrentGarageObjectType(vehicleId);
    LastSelectedVehicleChanged.Raise(vehicleId);
}

std::string GarageConfigNode::CurrentGarageObjectType() const {
    return PickedVehicle(shownVehicleKey)->Value();
}

void GarageConfigNode::SetCurrentGarageObjectType(const std::string& vehicleId) {
    if (vehicleId == CurrentGarageObjectType()) return;
    PickedVehicle(shownVehicleKey)->SetValue(vehicleId);
    CurrentGarageObjectTypeChanged.Raise(vehicleId);
}

std::string GarageConfigNode::CurrentGarageObjectStoreType() const {
    Ref<GarageObjectInfo> shown = VehiclesInfoConfigNode::GetGarageObject(CurrentGarageObjectType());
    return shown ? shown->GarageObjectStoreItemKey() : MiscConfigNode::Config()->DefaultVehicle;
}

void GarageConfigNode::SetCurrentGarageObjectStoreType(std::string_view storeKey) {
    Ref<VehicleInfo> vehicle = VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(storeKey);
    if (vehicle && vehicle->garageObjectInfo) SetCurrentGarageObjectType(vehicle->garageObjectInfo->id);
}

} // namespace Lotmark::Garage
