/*
 * Looks up garages by id and derives the garages a scenario needs from the garage that each of its
 * vehicles names. There are two ways to derive them: one resolves vehicles and garages through
 * GetItem and returns infos, the other searches the original infos and returns ids. InitGameMode
 * narrows the catalogue with the second, so its result does not depend on what an earlier
 * narrowing left.
 */
#include "game/garage/scene/GaragesInfo.h"

#include "framework/core/logging/Log.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/AppScenario.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GaragesInfo) {
    c.Base<Nembrio::CoreService>();
}

std::string GaragesInfo::GetGarageStoreKey(std::string_view id) {
    if (Ref<GarageInfo> garage = GetItem(id)) return garage->garageStoreItemKey;
    Nembrio::Log::InfoFormat("GaragesInfo.GetGarageStoreKey no garage with id: {0}, Empty string", id);
    return "";
}

void GaragesInfo::InitGameMode(const AppScenario& scenario) {
    NarrowTo(GetAvailableGaragesStrings(scenario));
}

std::vector<Ref<GarageInfo>> GaragesInfo::GetAvailableGarages(const AppScenario& scenario) {
    std::vector<Ref<GarageInfo>> garages;
    for (const Ref<VehicleInfo>& vehicle : scenario.GetAvailableVehicles()) {
        // A null vehicle counts as one without a garage and is skipped.
        Ref<GarageInfo> garage = vehicle ? GetItem(vehicle->garage) : nullptr;
        if (garage && std::ranges::count(garages, garage) == 0) garages.push_back(garage);
    }
    return garages;
}

std::vector<std::string> GaragesInfo::GetAvailableGaragesStrings(const AppScenario& scenario) {
    std::vector<std::string> garageIds;
    if (!VehiclesInfo::Config() || !Config()) return garageIds;
    for (const std::string& vehicleId : scenario.availableVehicles) {
        Ref<VehicleInfo> vehicle = FindByID(VehiclesInfo::Config()->GetOriginalInfos(), vehicleId);
        if (!vehicle || !FindByID(Config()->GetOriginalInfos(), vehicle->garage)) continue;
        // Two vehicles of the same garage add it once, at the place of the first.
        if (std::ranges::count(garageIds, vehicle->garage) == 0) garageIds.push_back(vehicle->garage);
    }
    return garageIds;
}

} // namespace Lotmark::Garage
