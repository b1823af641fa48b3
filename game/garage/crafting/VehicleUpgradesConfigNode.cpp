/*
 * Finds the upgrade entry of a car by its id, and within that entry a set of installed parts by
 * its key.
 */
#include "game/garage/crafting/VehicleUpgradesConfigNode.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(VehicleUpgradeItem) {
    c.FIELD(vehicleID).FIELD(partsToInstall);
}

DESCRIBE(VehicleUpgradesConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(upgrades);
}

// The first set with this key wins; entries must not be null.
Ref<Kordyn::InstalledParts> VehicleUpgradeItem::UpgradeProfile(std::string_view key) const {
    for (const Ref<Kordyn::InstalledParts>& parts : partsToInstall) {
        if (parts->key == key) return parts;
    }
    return nullptr;
}

// Points into upgrades, so it holds only while that list is unchanged.
const VehicleUpgradeItem* VehicleUpgradesConfigNode::GetVehicleToUpgrade(std::string_view vehicleId) const {
    auto found = std::ranges::find(upgrades, vehicleId, &VehicleUpgradeItem::vehicleID);
    return found == upgrades.end() ? nullptr : &*found;
}

} // namespace Lotmark::Garage
