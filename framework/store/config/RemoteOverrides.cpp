/*
 * Looks up, on each call, whether the remote configuration of the plug-ins replaces a figure of
 * the catalogue, and otherwise falls back to the configured one.
 */
#include "framework/store/config/RemoteOverrides.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"

namespace OlvexStore {

using namespace engine;

namespace {

// Upper-cases by the invariant culture, so that the player's language cannot change the key: "i"
// becomes "I" on a Turkish device too.
std::string RemoteValue(std::initializer_list<std::string_view> words, const std::string& otherwise = "") {
    if (!Core::Plugins()) return otherwise;
    return Core::Plugins()->Config().GetParameter(Culture::Invariant().Upper(Join(words, "_")), otherwise);
}

} // namespace

std::int64_t GetItemCost(const StoreItem& item, std::string_view currencyID) {
    const ItemCurrencyCost* price = item.FindCost(currencyID);
    if (!price) return -1;
    // With a configured cost of 200, a remote "150" gives 150 and an absent one gives 200.
    return ParseLong(RemoteValue({"STORE_ITEM_COST", item.itemID, currencyID})).value_or(price->cost);
}

std::string GetItemConfigParameter(std::string_view itemID, std::string_view name, std::string defaultValue) {
    std::string remote = RemoteValue({"STORE_ITEM_PARAMETER", itemID, name});
    return remote.empty() ? defaultValue : remote;
}

std::int64_t GetRemoteInitialCurrency(const Currency& currency) {
    int amount = currency.initialAmount;
    // StoreData asks again once the plug-ins have started.
    if (!Core::Plugins() || !Core::Plugins()->IsInitialized()) return amount;
    return ParseLong(RemoteValue({"CURRENCY_INITIAL_AMOUNT", currency.currencyID}, ToText(amount)))
        .value_or(amount);
}

} // namespace OlvexStore
