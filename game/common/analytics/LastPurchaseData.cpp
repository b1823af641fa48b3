/*
 * Pairs what was spent with what was bought: NoteSpend keeps the latest amount of each currency at
 * its index in `currencies`, and NoteItem then compares it with the item's price.
 */
#include "game/common/analytics/LastPurchaseData.h"

#include "engine/base/Format.h"
#include "framework/core/services/IStoreService.h"

#include <algorithm>

namespace Lotmark::Analytics {

using namespace engine;

bool LastPurchaseData::NoteSpend(std::string_view currencyID, int amount) {
    auto currency = std::ranges::find(currencies, currencyID);
    if (currency == currencies.end()) return false;
    last[currency - currencies.begin()].cost = amount;
    return true;
}

void LastPurchaseData::NoteItem(const std::string& itemID, const Nembrio::Store::IStoreItem& item) {
    for (std::size_t i = 0; i < last.size(); ++i) {
        // Every spend is used up, matched or not. After a spend of 120 Gold, an item priced 120
        // Gold is kept for Gold; one priced 150 leaves the earlier item.
        int spent = std::exchange(last[i].cost, defaultInt);
        if (spent == item.GetCurrencyCost(currencies[i])) last[i].item = itemID;
    }
}

std::string LastPurchaseData::GetLastItem(std::string_view currencyID) const {
    auto currency = std::ranges::find(currencies, currencyID);
    return currency == currencies.end() ? "" : last[currency - currencies.begin()].item;
}

void LastPurchaseData::UpdateDictionary(Parameters& mirror) const {
    // The keys must stay in the order of `currencies`. An item "hatch" with a cost of 120 gives
    // "hatch(120)".
    constexpr std::array keys = {"LastPurchaseData.lastGoldPurchase", "LastPurchaseData.lastDiamondPurchase",
                                 "LastPurchaseData.lastSocialPointsPurchase"};
    for (std::size_t i = 0; i < last.size(); ++i)
        mirror.Set(keys[i], Value::Of(Format("{0}({1})", last[i].item, last[i].cost)));
}

} // namespace Lotmark::Analytics
