#include "game/garage/cars/CarStateManager.h"

#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/vehicles/setup/InstalledParts.h"

namespace Lotmark::Garage {

int CarStateManager::GetCraftedVehiclesNumber() {
    return 0; // the game has no crafting
}

int CarStateManager::GetVehicleUpgradeNumber(const std::string& vehicleId) {
    return PropertyManager::Load<int>(vehicleId + "_Stars");
}

engine::Ref<Kordyn::InstalledParts> CarStateManager::GetInstalledParts(const std::string&) {
    return nullptr; // the game has no upgrades
}

int CarStateManager::GetSummaryIdleIncome() {
    return MiscConfigNode::GetBaseIdleIncome();
}

} // namespace Lotmark::Garage
