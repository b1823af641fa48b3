#pragma once

#include "game/common/catalogues/Catalogue.h"
#include "game/garage/scene/GarageConfigNode.h"

namespace Lotmark {
class AppScenario;
}

namespace Lotmark::Garage {

// The catalogue of garages: GaragesInfo::GetItem("MainGarage").
class GaragesInfo : public Catalogue<GaragesInfo, GarageConfigNode> {
    DESCRIBED(GaragesInfo)

public:
    static std::string GetGarageStoreKey(std::string_view id); // empty for an unknown garage
    static void InitGameMode(const AppScenario& scenario); // leaves the garages of its vehicles in the group
    // Those of a scenario's vehicles: of the garages there are now, and of all that are configured.
    static std::vector<engine::Ref<GarageInfo>> GetAvailableGarages(const AppScenario& scenario);
    static std::vector<std::string> GetAvailableGaragesStrings(const AppScenario& scenario);
};

} // namespace Lotmark::Garage
