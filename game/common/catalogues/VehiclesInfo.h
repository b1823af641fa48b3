#pragma once

#include "game/common/catalogues/Catalogue.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"

namespace Lotmark {

// The catalogue of vehicles: VehiclesInfo::GetItem("hatch").
class VehiclesInfo : public Catalogue<VehiclesInfo, VehiclesInfoConfigNode> {
    DESCRIBED(VehiclesInfo)

public:
    static std::string GetVehicleStoreKey(std::string_view id); // empty for an unknown vehicle
    static std::vector<std::string> GetVehiclesByCarType(Garage::GarageObjectType type);
    static void InitGameMode(const AppScenario& scenario); // leaves the scenario's vehicles in the group
};

} // namespace Lotmark
