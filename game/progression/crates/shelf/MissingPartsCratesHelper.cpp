/*
 * A list of costs becomes an offer in two steps: what the player owns is subtracted, and what
 * remains is priced from the config table and summed. Car crafting and upgrades use the "Cargo"
 * row, customizing the "Social" one. No result is kept between calls, so an offer holds for the
 * balance at the moment it was made.
 */
#include "game/progression/crates/shelf/MissingPartsCratesHelper.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/customizing/CustomizePartInfo.h"

namespace Lotmark {

using namespace engine;
using Garage::CraftingCost;

DESCRIBE(MissingPartsCratesDataConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(goldCurrency).FIELD(videoVariantKey);
    c.FIELD(Type).FIELD(Common).FIELD(Rare).FIELD(Legendary).FIELD(Video_Threshold);
}

// The columns run in parallel: the index of the name in Type also picks the cell. With Type as
// Social, Cargo, a cargo lookup reads index 1. A missing row or a short column is logged and gives
// the fallback, while a cell that is no number gives it without a log line.
int MissingPartsCratesDataConfig::Cell(const Column& column, bool isSocial, int otherwise) const {
    const char* name = isSocial ? "Social" : "Cargo";
    std::size_t row = std::ranges::find(Type, name) - Type.begin();
    if (row < Type.size() && row < column.size()) return ParseInt(column[row]).value_or(otherwise);
    Nembrio::Log::ErrorFormat("{0} has no whole row {1}.", configKey, name);
    return otherwise;
}

Garage::CraftingCosts MissingPartsCratesHelper::GetMissingParts(const Costs& costs) {
    Costs missing;
    for (const CraftingCost& cost : costs) {
        // One currency may be listed twice, but what is owned must be subtracted only once. Costs
        // of 5 and 3 with 6 owned give -1 and then 2, which is why negative values stay in until
        // the end.
        auto same = std::ranges::find(missing, cost.currencyId, &CraftingCost::currencyId);
        if (same != missing.end()) {
            same->currencyValue += cost.currencyValue;
            continue;
        }
        std::int64_t owned = Core::Store()->GetCurrencyCount(cost.currencyId);
        missing.push_back(cost);
        // The balance has 64 bits and the cost is an int, so it is clamped before narrowing, or a
        // large one could wrap round.
        missing.back().currencyValue -=
            int(std::clamp<std::int64_t>(owned, 0, std::numeric_limits<int>::max()));
    }
    std::erase_if(missing, [](const CraftingCost& cost) { return cost.currencyValue <= 0; });
    return missing;
}

int MissingPartsCratesHelper::GetPartValueInDiamonds(const CraftingCost& cost, bool isSocial) {
    Ref<MissingPartsCratesDataConfig> table = MissingPartsCratesDataConfig::Read();
    const std::string& id = cost.currencyId;
    if (isSocial && id == table->goldCurrency) return 0;
    // The first matching word in the id decides the rarity. The last argument is the fallback
    // price, so 3 missing Rare parts at 40 each cost 120.
    int each = Contains(id, "Common")      ? table->Cell(table->Common, isSocial, 1)
               : Contains(id, "Rare")      ? table->Cell(table->Rare, isSocial, 40)
               : Contains(id, "Legendary") ? table->Cell(table->Legendary, isSocial, 300)
                                           : 0;
    return each * cost.currencyValue;
}

MissingPartsCratesHelper::Offer MissingPartsCratesHelper::OfferFor(const Costs& costs, bool isSocial) {
    Offer offer;
    for (const CraftingCost& missing : GetMissingParts(costs)) {
        int price = GetPartValueInDiamonds(missing, isSocial);
        // What has no price is left out of the list as well as the sum, so it is not given away
        // with the rest.
        if (price < 1) continue;
        offer.missingParts.push_back(missing);
        offer.diamonds += price;
    }
    return offer;
}

MissingPartsCratesHelper::Offer
MissingPartsCratesHelper::GetDiamondsCostForCrafting(const std::string& carId) {
    return OfferFor(Garage::CarStateManager::GetVehicleCraftPartsCosts(carId), false);
}

MissingPartsCratesHelper::Offer
MissingPartsCratesHelper::GetDiamondsCostForUpgrade(const std::string& carId) {
    return OfferFor(Garage::CarStateManager::GetVehicleUpgradePartsCosts(carId), false);
}

MissingPartsCratesHelper::Offer
MissingPartsCratesHelper::GetDiamondsCostForCustomization(const Garage::CustomizePartInfo& part) {
    return OfferFor(part.costs, true);
}

int MissingPartsCratesHelper::GetVideoThreshold(bool isSocial) {
    Ref<MissingPartsCratesDataConfig> table = MissingPartsCratesDataConfig::Read();
    return table->Cell(table->Video_Threshold, isSocial, 8);
}

bool MissingPartsCratesHelper::IsVideoAvailable() {
    return Core::Adverts()->Videos().IsAvailable(GetVideoVariantKey());
}

} // namespace Lotmark
