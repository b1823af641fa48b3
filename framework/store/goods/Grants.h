#pragma once

#include "framework/store/goods/IStoreItemBinding.h"
#include "framework/store/goods/StoreData.h"

namespace OlvexStore {

// Gives items to the player and uses them up, with their packs and bindings. Each act is one save. Whether
// it is allowed is for the caller to ask.
class Grants {
public:
    using Item = engine::Ref<StoreItem>;
    using Purchase = engine::Ref<Nembrio::InAppPurchases::IPurchase>;

    Grants(Nembrio::Store::IStoreService& store, const StoreConfigData& catalogue, StoreData& data)
        : store(store), catalogue(catalogue), data(data) {}

    void CreateBindings(bool ofInappItems);
    // Of the packs that pay at least this much. Empty without one.
    std::string FindSmallestCurrencyPack(std::string_view currencyID, std::int64_t leastAmount) const;
    bool GivesNothing(const StoreItem& item) const;

    void Give(const Item& item, int count);                                 // as bought for a currency
    void GivePaid(const Item& item, const Purchase& paid, bool isRestored); // as bought for real money
    void Unlock(const Item& item, const Purchase& purchase = nullptr);
    bool TryConsume(const Item& item, int count);
    void UnlockReached(const Currency& currency, std::int64_t balance);
    void ReapplyPacks(); // unlocks what was added to packs that the player owns

private:
    void GiveItself(const Item& item, int count, const Purchase& purchase);
    void AddUnits(const Item& item, int count, const Purchase& purchase);
    void GrantPack(const Item& pack, const Purchase& purchase, int times = 1);
    void GrantContent(const Item& pack, const DependentItem& entry, const Purchase& purchase);
    engine::Ref<IStoreItemBinding> BindingOf(const StoreItem& item) const;

    Nembrio::Store::IStoreService& store;
    const StoreConfigData& catalogue;
    StoreData& data;
    engine::OrderedMap<std::string, engine::Ref<IStoreItemBinding>> itemBindings;
    std::vector<Item> openPacks; // the outermost first
};

} // namespace OlvexStore
