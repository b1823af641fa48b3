#pragma once

#include "framework/core/services/Facades.h"
#include "framework/store/config/StoreConfig.h"

namespace OlvexStore {

// The catalogue, looked up by id. Of two entries with one id the first counts.
class StoreConfigData {
public:
    void Load(Nembrio::Config::Config& config);
    void Unload() { updates.End(); }

    engine::Event<> ConfigUpdated; // by a patch

    engine::Ref<Currency> DefaultCurrency() const; // an empty one when it is not defined
    bool AggressiveSavingEnabled() const { return node->enableAggresiveSaving; }
    bool EnterActivityDuringItemRestore() const { return !hasNode || node->enterActivityDuringItemRestore; }
    const Config::StorePopupsConfig& Popups() const { return node->popups; }

    bool HasItems() const { return !items.Empty(); }
    engine::Ref<StoreItem> FindItem(std::string_view itemID) const;
    engine::Ref<Currency> FindCurrency(std::string_view currencyID) const;
    // Copies, so that listeners may patch the configuration during a loop over them.
    std::vector<engine::Ref<StoreItem>> GetAllItems() const;
    std::vector<engine::Ref<Currency>> GetAllCurrencies() const;

private:
    void Index();

    engine::Ref<Config::StoreConfig> node = engine::Make<Config::StoreConfig>();
    bool hasNode = false;
    engine::Subscription updates;
    engine::OrderedMap<std::string, engine::Ref<StoreItem>> items;
    engine::OrderedMap<std::string, engine::Ref<Currency>> currencies;
};

} // namespace OlvexStore
