/*
 * Decides whether a kind of generated mission is offered for the selected vehicle, and whether a
 * route found for it can be driven at all. The vehicle and garage requirements read the last
 * selected vehicle at the moment of the call, so their answer changes with the selection.
 */
#include "game/missions/generation/MissionTypeData.h"

#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/scene/GarageModule.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BaseGenerationRequirement) {
    c.Base<Described>();
}
DESCRIBE(VehiclesGenerationRequirement) {
    c.Base<BaseGenerationRequirement>().FIELD(allowedVehicles);
}
DESCRIBE(GarageGenerationRequirement) {
    c.Base<BaseGenerationRequirement>().FIELD(allowedGarages);
}
DESCRIBE(MissionTypeData) {
    c.Base<Described>().FIELD(name).FIELD(generatedMissionIdentifier).FIELD(missionTemplate);
    c.FIELD(waypointsInMission).FIELD(minDistanceBetweenWaypoints).FIELD(leastGap);
    c.FIELD(numberOfTriesWhileSearchingForProperLine).FIELD(usedTrafficType).FIELD(hasChallenges);
    c.FIELD(payFactor).FIELD(waypointsGenerator).FIELD(generationRequirement);
}

bool VehiclesGenerationRequirement::IsMet() const {
    return allowedVehicles.empty() ||
           std::ranges::count(allowedVehicles, Garage::GarageModule::Config()->LastSelectedVehicle()) > 0;
}

bool GarageGenerationRequirement::IsMet() const {
    using Garage::GarageModule;
    // A vehicle that is unknown, or whose store key leads to no garage, does not meet the
    // requirement. An empty list of garages refuses every vehicle.
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(GarageModule::Config()->LastSelectedVehicle());
    auto garage =
        vehicle ? GarageModule::GetGarageInfoByVehicleStoreKey(vehicle->vehicleStoreItemKey) : nullptr;
    return garage && std::ranges::count(allowedGarages, garage->id) > 0;
}

bool MissionTypeData::CanBePlayedOn(const std::vector<WaypointData>& route) const {
    // A prepared route may be a single point. With another generator it takes two, a start and
    // somewhere to go.
    std::size_t fewest = As<PreparedMissionWaypointsGenerator>(waypointsGenerator) ? 1 : 2;
    return route.size() >= fewest && std::ranges::all_of(route, &WaypointData::IsFinite);
}

} // namespace Lotmark
