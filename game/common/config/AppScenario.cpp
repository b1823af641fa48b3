#include "game/common/config/AppScenario.h"

#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/scene/GaragesInfo.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AppScenario) {
    c.FIELD(id).FIELD(displayName).FIELD(defaultVehicle).FIELD(availableVehicles).FIELD(availableLevels);
}

Ref<AppScenario> AppScenario::Find(const std::vector<Ref<AppScenario>>& scenarios, std::string_view id) {
    return FindByID(scenarios, id);
}

std::string AppScenario::DefaultVehicle() const {
    if (!defaultVehicle.empty()) return defaultVehicle;
    return availableVehicles.empty() ? MiscConfigNode::Config()->DefaultVehicle : availableVehicles.front();
}

bool AppScenario::IsVehicleAvailable(std::string_view vehicleId) const {
    return std::ranges::count(availableVehicles, vehicleId) > 0;
}

bool AppScenario::IsGarageAvailable(std::string_view garageId) const {
    return std::ranges::any_of(GetAvailableVehicles(), [&](const Ref<VehicleInfo>& vehicle) {
        return vehicle && vehicle->garage == garageId;
    });
}

std::vector<Ref<VehicleInfo>> AppScenario::GetAvailableVehicles() const {
    std::vector<Ref<VehicleInfo>> vehicles;
    for (const std::string& vehicleId : availableVehicles)
        vehicles.push_back(VehiclesInfo::GetItem(vehicleId));
    return vehicles;
}

std::vector<Ref<LotmarkMission>> AppScenario::GetAvailableMissions() const {
    if (availableLevels.empty()) return LevelsConfigHelper::Current().config->missions;
    std::vector<Ref<LotmarkMission>> missions;
    for (const std::string& level : availableLevels)
        missions.push_back(LevelsConfigHelper::Current().config->GetMission(level));
    return missions;
}

std::vector<Ref<Garage::GarageInfo>> AppScenario::GetAvailableGarages() const {
    std::vector<Ref<Garage::GarageInfo>> garages;
    for (const Ref<VehicleInfo>& vehicle : GetAvailableVehicles()) {
        Ref<Garage::GarageInfo> garage = vehicle ? Garage::GaragesInfo::GetItem(vehicle->garage) : nullptr;
        if (garage && std::ranges::count(garages, garage) == 0) garages.push_back(garage);
    }
    return garages;
}

std::vector<std::string> AppScenario::GetAvailableGaragesStrings() const {
    std::vector<std::string> garageIds;
    if (!VehiclesInfo::Config() || !Garage::GaragesInfo::Config()) return garageIds;
    for (const std::string& vehicleId : availableVehicles) {
        Ref<VehicleInfo> vehicle = FindByID(VehiclesInfo::Config()->GetOriginalInfos(), vehicleId);
        if (!vehicle || !FindByID(Garage::GaragesInfo::Config()->GetOriginalInfos(), vehicle->garage))
            continue;
        if (std::ranges::count(garageIds, vehicle->garage) == 0) garageIds.push_back(vehicle->garage);
    }
    return garageIds;
}

} // namespace Lotmark
