/*
 * Reads the store's node of the configuration and keeps its items and currencies in two maps by
 * id. Load follows the node from then on: a patch first rebuilds both maps and is then announced,
 * so listeners can look up the new entries. Until Load, a default node is in place and lookups
 * find nothing.
 */
#include "framework/store/config/StoreConfigData.h"

#include "framework/core/config/Config.h"

namespace OlvexStore {

using namespace engine;

void StoreConfigData::Load(Nembrio::Config::Config& config) {
    // Tells an absent node from one that leaves the flag out: EnterActivityDuringItemRestore is
    // true for the first and false for the second.
    hasNode = config.ContainsPropertyTreeKey(Config::StoreConfig::ConfigKey);
    node = config.GetDeserializedPropertyTree<Config::StoreConfig>(Config::StoreConfig::ConfigKey);
    Index();
    updates = node->UpdatedExternally.Add([this] {
        Index();
        ConfigUpdated.Raise();
    });
}

void StoreConfigData::Index() {
    items.Clear();
    currencies.Clear();
    for (const Ref<StoreItem>& item : GetAllItems()) items.Add(item->itemID, item);
    for (const Ref<Currency>& currency : GetAllCurrencies()) currencies.Add(currency->currencyID, currency);
    currencies.Erase("");
}

Ref<Currency> StoreConfigData::DefaultCurrency() const {
    Ref<Currency> found = FindCurrency(node->defaultCurrency);
    // Callers thus need no null check, unlike with FindCurrency.
    return found ? found : Make<Currency>();
}

Ref<StoreItem> StoreConfigData::FindItem(std::string_view itemID) const {
    const Ref<StoreItem>* found = items.Find(itemID);
    return found ? *found : nullptr;
}

Ref<Currency> StoreConfigData::FindCurrency(std::string_view currencyID) const {
    const Ref<Currency>* found = currencies.Find(currencyID);
    return found ? *found : nullptr;
}

std::vector<Ref<StoreItem>> StoreConfigData::GetAllItems() const {
    return node->storeItems;
}

std::vector<Ref<Currency>> StoreConfigData::GetAllCurrencies() const {
    return node->currencies;
}

} // namespace OlvexStore
