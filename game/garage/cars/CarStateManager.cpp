#include "game/garage/cars/CarStateManager.h"

#include "game/common/config/MiscConfigNode.h"

namespace Lotmark::Garage {

int CarStateManager::GetCraftedVehiclesNumber() {
    return 0; // the game has no crafting
}

int CarStateManager::GetSummaryIdleIncome() {
    return MiscConfigNode::GetBaseIdleIncome();
}

} // namespace Lotmark::Garage
