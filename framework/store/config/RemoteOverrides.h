#pragma once

#include "framework/store/config/Currency.h"
#include "framework/store/config/StoreItem.h"

// The figures of the catalogue that a remote value may replace. One that is empty or no number is ignored.
namespace OlvexStore {

// STORE_ITEM_COST_SALOON_GOLD; -1 where the item has no price, whatever the remote value.
std::int64_t GetItemCost(const StoreItem& item, std::string_view currencyID);
// STORE_ITEM_PARAMETER_DIAMONDS500_COUNT
std::string GetItemConfigParameter(std::string_view itemID, std::string_view name, std::string defaultValue);
// CURRENCY_INITIAL_AMOUNT_GOLD, once the plug-ins have started.
std::int64_t GetRemoteInitialCurrency(const Currency& currency);

} // namespace OlvexStore
