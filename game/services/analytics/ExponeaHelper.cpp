/*
 * Finds the kind and the rarity of a shop item from its id, for use in events. ReadConfiguration
 * has to run first, because ids with an underscore are looked up in the two configurations it
 * loads.
 */
#include "game/services/analytics/ExponeaHelper.h"

#include "engine/base/Text.h"
#include "game/common/analytics/LastPurchaseData.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/CraftingRarityConfigNode.h"

namespace Lotmark::Analytics {

using namespace engine;

namespace {

Ref<Garage::CraftingRarityConfigNode> craftingRarityConfig;
Ref<Garage::CraftingPartTypeConfigNode> craftingPartTypeConfig;

} // namespace

void ExponeaHelper::ReadConfiguration() {
    craftingRarityConfig = Garage::CraftingRarityConfigNode::Read();
    craftingPartTypeConfig = Garage::CraftingPartTypeConfigNode::Read();
}

std::string ExponeaHelper::GetStoreItemType(const std::string& itemId) {
    // The order matters: a vehicle is recognized before the underscore can make it a part, and an
    // id with an underscore never reaches the currencies.
    if (Garage::CarStateManager::GetVehicleInfo(itemId)) return "vehicle";
    if (Contains(itemId, "_")) return craftingPartTypeConfig->GetTypeFromStoreItem(itemId);
    for (std::string_view currency : LastPurchaseData::currencies) {
        // The bare name is the currency itself; a longer id that contains it is a pack.
        if (Contains(itemId, currency)) return itemId == currency ? "currency" : "currency_pack";
    }
    return "unrecognized";
}

std::string ExponeaHelper::GetStoreItemRarity(const std::string& itemId) {
    return Contains(itemId, "_") ? craftingRarityConfig->GetRarityFromStoreItem(itemId) : "no_rarity";
}

} // namespace Lotmark::Analytics
