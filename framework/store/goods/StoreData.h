#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/IDataService.h"
#include "framework/store/config/StoreConfigData.h"

namespace OlvexStore {

enum class ItemState : std::int32_t { None = 0, Purchased = 1, Unlocked = 2 };

// What is saved of one item.
struct ItemData {
    ItemState itemState = ItemState::None;
    int itemCount = 0;
    bool countChanged = false; // until then the count of a consumable follows its initial amount
};

// The player's balances, items and granted purchases, in the cloud container. It raises the store's events
// for changes of balances, and for what loading or a patch changes.
class StoreData {
public:
    StoreData(Nembrio::Store::IStoreService& store, const StoreConfigData& catalogue)
        : store(store), catalogue(catalogue) {}

    void Load(std::string cloudContainerKey);
    void Unload() { subscriptions.clear(); }
    const std::string& ContainerKey() const { return containerKey; }
    bool IsLoaded() const; // only then may anything change
    bool IsAnnouncingLoadedItems() const { return isAnnouncingLoadedItems; }

    void TakeOverLegacyBalances();
    void ApplyInitialAmounts();

    std::int64_t Balance(std::string_view currencyID) const; // -1 for an unknown one
    void SetBalance(std::string_view currencyID, std::int64_t count);

    ItemState StateOf(std::string_view itemID) const;
    ItemData& RecordOf(const StoreItem& item); // makes it when it is missing
    std::vector<std::string> OwnedItemIDs() const;

    // The tokens of real-money purchases whose goods were given, as long as the platform reports them.
    bool HasToken(const std::string& token) const;
    void AddToken(const std::string& token);
    void KeepTokens(const std::vector<std::string>& reported);

    // Makes one save of all that changes while it lives. They nest; the outermost one saves.
    class [[nodiscard]] Transaction {
    public:
        explicit Transaction(StoreData& data) : data(data) { ++data.openTransactions; }
        Transaction(const Transaction&) = delete;
        ~Transaction();

    private:
        StoreData& data;
    };

private:
    using ItemMap = engine::OrderedMap<std::string, ItemData>;
    using Tokens = std::vector<std::string>;

    struct CurrencyData {
        engine::Ref<Nembrio::SmartProperty<std::int64_t>> count;
        engine::Ref<Nembrio::SmartProperty<bool>> used; // until then the count follows its initial amount
    };

    ItemMap& Items() const;
    Tokens& GrantedTokens() const;
    void MarkOldCountsAsChanged();
    void LoadBalance(const Currency& currency);
    void OnItemsReplaced(const engine::Ref<ItemMap>& current, const engine::Ref<ItemMap>& previous);
    void Save();

    Nembrio::Store::IStoreService& store;
    const StoreConfigData& catalogue;
    std::string containerKey;
    engine::OrderedMap<std::string, CurrencyData> currencies;
    engine::Ref<Nembrio::SmartProperty<engine::Ref<ItemMap>>> itemsDatas;
    engine::Ref<Nembrio::SmartProperty<engine::Ref<Tokens>>> grantedTokens;
    int openTransactions = 0;
    bool isAnnouncingLoadedItems = false;
    bool wasSavedHalfway = false; // by somebody else, during a transaction
    std::vector<engine::Subscription> subscriptions;
};

} // namespace OlvexStore
