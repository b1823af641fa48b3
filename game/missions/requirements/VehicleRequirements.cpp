/*
 * Decides whether the player has, or has chosen, a vehicle that a mission accepts, and lists the
 * ids that would do. VehicleRequirement and VehicleGarageRequirement ask about ownership each time
 * IsMet runs, while CarTypeRequirement compares a stored currentType. CheckCurrentType sets that
 * type when tracking starts and at each change of the selected vehicle; before that it is none.
 */
#include "game/missions/requirements/VehicleRequirements.h"

#include "engine/base/Text.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/flow/states/GameplayState.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/scene/GaragesInfo.h"

namespace Lotmark {

using namespace engine;

using namespace Garage;

DESCRIBE(VehicleRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(allowedCars);
}
DESCRIBE(CarTypeRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(allowedTypes);
}
DESCRIBE(VehicleGarageRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(allowedGarages);
}

namespace {

bool IsOwned(const CarData& car) {
    // The car must be in the vehicle catalogue, found by its store key, as well as available in
    // the garage.
    auto isIt = [&](const VehicleInfo& vehicle) { return vehicle.vehicleStoreItemKey == car.id; };
    return VehiclesInfo::FindItem(isIt) && GarageUtils::IsCarAvailable(car.id);
}

} // namespace

std::vector<CarData> VehicleRequirement::CarsToUnlock() const {
    std::vector<CarData> cars = allowedCars;
    // Works on a copy, so allowedCars stays whole. With two cars allowed and one owned it lists
    // the other, though IsMet is already true.
    std::erase_if(cars, IsOwned);
    return cars;
}

void VehicleRequirement::SetVehicle(std::string vehicleID) {
    GameplayState::Instance()->SetMissionCarType(std::move(vehicleID));
}

bool VehicleRequirement::IsMet() const {
    return allowedCars.empty() || std::ranges::any_of(allowedCars, IsOwned);
}

std::string VehicleRequirement::ProgressText() const {
    return "Unlock " + Join(GetAllowedVehiclesID(), " or ");
}

std::vector<std::string> VehicleRequirement::GetAllowedVehiclesID() const {
    std::vector<std::string> ids;
    for (const CarData& car : allowedCars) ids.push_back(car.id);
    return ids;
}

void CarTypeRequirement::CheckCurrentType(const std::string& vehicleId) {
    std::string id = vehicleId.empty() ? GarageModule::Config()->CurrentGarageObjectType() : vehicleId;
    // Cleared first, so that an id which no entry matches leaves none instead of the type of the
    // vehicle chosen before.
    currentType = GarageObjectType::none;
    for (const Ref<GarageObjectInfo>& info : VehiclesInfoConfigNode::GetAllGarageObjectsInfos()) {
        if (info->ID() == id) currentType = info->garageObjectType;
    }
    Update();
}

std::string CarTypeRequirement::ProgressText() const {
    std::vector<std::string> names;
    for (GarageObjectType type : allowedTypes)
        names.push_back(TextOfValue(ClassOf<GarageObjectType>(), &type));
    return "Allowed Types " + Join(names, " or ");
}

std::vector<std::string> CarTypeRequirement::GetAllowedVehiclesID() const {
    std::vector<std::string> ids;
    for (GarageObjectType type : allowedTypes)
        std::ranges::copy(VehiclesInfo::GetVehiclesByCarType(type), std::back_inserter(ids));
    return ids;
}

void CarTypeRequirement::TrackingStarts() {
    // The event tells of later selections; the vehicle that is already shown has to be checked
    // here.
    CheckCurrentType("");
    watching =
        GarageModule::Config()->LastSelectedVehicleChanged.Add({this, &CarTypeRequirement::CheckCurrentType});
}

bool VehicleGarageRequirement::IsMet() const {
    return std::ranges::any_of(GetAllowedVehiclesID(), GarageUtils::IsCarAvailable);
}

std::vector<std::string> VehicleGarageRequirement::GetAllowedVehiclesID() const {
    std::vector<std::string> ids;
    for (const std::string& key : allowedGarages) {
        // GameModes::InitGarages rewrites carOrder, so under a scenario this lists just the cars
        // it has left in each garage. An unknown key adds nothing.
        if (auto garage = GaragesInfo::GetItem(key))
            std::ranges::copy(garage->carOrder, std::back_inserter(ids));
    }
    return ids;
}

} // namespace Lotmark
