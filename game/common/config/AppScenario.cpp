/*
 * Decides what belongs to an app scenario. Vehicles are listed by id, and garages follow from
 * them: a garage is available when one of the listed vehicles names it. Questions about garages
 * therefore need a loaded catalogue, while IsVehicleAvailable reads the scenario's own list alone.
 */
#include "game/common/config/AppScenario.h"

#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AppScenario) {
    c.FIELD(id).FIELD(displayName).FIELD(defaultVehicle).FIELD(availableVehicles).FIELD(availableLevels);
}

Ref<AppScenario> AppScenario::Find(const std::vector<Ref<AppScenario>>& scenarios, std::string_view id) {
    return FindByID(scenarios, id);
}

// With no defaultVehicle and a list of "hatch" and "van" it is "hatch"; the settings are read only
// when both are empty.
std::string AppScenario::DefaultVehicle() const {
    if (!defaultVehicle.empty()) return defaultVehicle;
    return availableVehicles.empty() ? MiscConfigNode::Config()->DefaultVehicle : availableVehicles.front();
}

// An empty list allows no vehicle, unlike availableLevels, where empty means all.
bool AppScenario::IsVehicleAvailable(std::string_view vehicleId) const {
    return std::ranges::count(availableVehicles, vehicleId) > 0;
}

bool AppScenario::IsGarageAvailable(std::string_view garageId) const {
    return std::ranges::any_of(GetAvailableVehicles(), [&](const Ref<VehicleInfo>& vehicle) {
        return vehicle && vehicle->garage == garageId;
    });
}

// Unknown ids keep their place as null entries, so callers must test each one, as
// IsGarageAvailable does.
std::vector<Ref<VehicleInfo>> AppScenario::GetAvailableVehicles() const {
    std::vector<Ref<VehicleInfo>> vehicles;
    for (const std::string& vehicleId : availableVehicles)
        vehicles.push_back(VehiclesInfo::GetItem(vehicleId));
    return vehicles;
}

} // namespace Lotmark
