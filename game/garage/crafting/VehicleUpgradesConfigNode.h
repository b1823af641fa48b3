#pragma once

#include "game/garage/crafting/CraftingNode.h"
#include "game/vehicles/setup/InstalledParts.h"

namespace Lotmark::Garage {

// The parts that one car carries at each level. Each set names all that differs from the car as it was built.
struct VehicleUpgradeItem {
    std::string vehicleID;
    std::vector<engine::Ref<Kordyn::InstalledParts>> partsToInstall; // the first is level 1

    engine::Ref<Kordyn::InstalledParts> UpgradeProfile(std::string_view key) const; // none for any other
};

// What upgrades do to the cars on the road.
class VehicleUpgradesConfigNode : public CraftingNode<VehicleUpgradesConfigNode> {
    DESCRIBED(VehicleUpgradesConfigNode)

public:
    static constexpr std::string_view configKey = "VehicleUpgradesConfig";

    std::vector<VehicleUpgradeItem> upgrades;

    const VehicleUpgradeItem* GetVehicleToUpgrade(std::string_view vehicleId) const; // none for any other
};

} // namespace Lotmark::Garage
