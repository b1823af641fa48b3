/*
 * Answers questions about the vehicles in the shared group and narrows that group to an app
 * scenario.
 */
#include "game/common/catalogues/VehiclesInfo.h"

#include "framework/core/logging/Log.h"
#include "game/common/config/AppScenario.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VehiclesInfo) {
    c.Base<Nembrio::CoreService>();
}

std::string VehiclesInfo::GetVehicleStoreKey(std::string_view id) {
    if (Ref<VehicleInfo> vehicle = GetItem(id)) return vehicle->vehicleStoreItemKey;
    Nembrio::Log::InfoFormat(
        "VehiclesInfo.GetVehicleStoreKey no vehicle with id: {0}, returning Empty string", id);
    return "";
}

// A vehicle without a garageObjectInfo is left out, even when the type asked for is none.
std::vector<std::string> VehiclesInfo::GetVehiclesByCarType(Garage::GarageObjectType type) {
    return FindIDs([&](const VehicleInfo& vehicle) {
        return vehicle.garageObjectInfo && vehicle.garageObjectInfo->garageObjectType == type;
    });
}

// NarrowTo refills the group from its backup, so BackupItems must have run before; otherwise the
// group ends up empty. The vehicles keep the catalogue's order, not the scenario's.
void VehiclesInfo::InitGameMode(const AppScenario& scenario) {
    NarrowTo(scenario.availableVehicles);
}

} // namespace Lotmark
