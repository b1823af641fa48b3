/*
 * Declares the store service and owns the parts it is built from. The catalogue says what exists,
 * data holds what the player has, and grants changes data when goods are given. Checkout bundles
 * these for the real-money side, where purchases, restores and in-app items work on it. The
 * service is their common entrance: public calls are checked here and passed on, and State sums up
 * what the parts are doing.
 */
#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/store/checkout/RealMoneyPurchases.h"
#include "framework/store/checkout/Restores.h"

namespace OlvexStore {

// The store. It decides what is allowed; `goods` keeps and gives, and `checkout` deals in real money.
class StoreService : public Nembrio::AsyncCoreService, public Nembrio::Store::IStoreService {
    DESCRIBED(StoreService)

public:
    engine::Ref<Nembrio::Store::ICurrency> DefaultCurrency() const override;
    engine::Ref<Nembrio::Store::ICurrency> GetCurrency(std::string_view currencyID) const override;
    std::vector<std::string> GetAllCurrencyIDs() const override;
    bool IsCurrencyDefined(std::string_view currencyID) const override;
    bool IsCurrencyConsumable(std::string_view currencyID) const override;
    engine::Ref<Nembrio::Store::IStoreItem> GetStoreItem(std::string_view itemID) const override;
    std::vector<std::string> GetAllItemIDs() const override;
    std::vector<engine::Ref<Nembrio::Store::IStoreItem>> GetAllItems() const override;
    bool IsItemDefined(std::string_view itemID) const override;
    bool IsItemConsumable(std::string_view itemID) const override;
    bool IsItemUnlockDependent(std::string_view itemID, std::string_view dependencyItemID) const override;
    std::optional<Parameters> GetItemParameters(std::string_view itemID) const override;

    std::int64_t GetCurrencyCount(std::string_view currencyID) const override;
    void SetCurrencyCount(std::string_view currencyID, std::int64_t count) override;
    void AddCurrency(std::string_view currencyID, std::int64_t amount) override;
    // False means that the balance was left as it was.
    bool TryReduceCurrency(std::string_view currencyID, std::int64_t amount) override;

    bool IsItemPurchased(std::string_view itemID) const override;
    bool IsItemPurchasedForRealMoney(std::string_view itemID) const override;
    // Gives 0 for an unknown item.
    int GetItemCount(std::string_view itemID) override;
    void UnlockStoreItem(std::string_view itemID) override;
    void AddConsumableItems(std::string_view itemID, int count) override;
    bool ConsumeItem(std::string_view itemID, int amountToConsume) override;

    // Negative when there is no price; 0 is a valid price.
    std::int64_t GetItemCurrencyCost(std::string_view itemID, std::string_view currencyID) const override;
    bool CanPurchaseForCurrency(std::string_view itemID) const override;
    bool CanPurchaseForCurrency(std::string_view itemID, std::string_view currencyID,
                                std::int64_t itemAmount) const override;
    std::string GetMinimumSufficientPackToBuyItem(std::string_view itemID, std::string_view currencyID,
                                                  std::int64_t itemCount) const override;
    std::string GetItemFormattedPrice(std::string_view itemID, std::string_view currencyID,
                                      Nembrio::Store::PriceFormat format) const override;
    // Raises ItemPurchaseSuccess or ItemPurchaseFail before it returns, so listeners run inside
    // this call.
    bool TryItemPurchaseForCurrency(std::string_view itemID, std::string_view currencyID,
                                    int itemAmount) override;

    Nembrio::Store::StoreState State() const override;
    void InitializeItems(Callback callback) override;
    void TryItemPurchaseForRealMoney(std::string_view itemID, PurchaseCallback callback) override;
    void RestoreItems(Callback callback) override;

    // ItemPurchaseSuccess is being raised for what a late save has brought, and nothing was bought.
    bool IsAnnouncingLoadedItems() const { return data.IsAnnouncingLoadedItems(); }

protected:
    // Calls onFinished once, before returning; false means that no container key is configured.
    void Initialize(std::function<void(bool)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;

private:
    void Update();
    void OnContainerLoaded(const std::string& containerKey);
    void OpenForBusiness();
    // May be called repeatedly; only the first call has an effect.
    void CreateOwnBindings();
    void TakePatch();
    // The public SetCurrencyCount and AddCurrency drop this result, while TryReduceCurrency passes
    // it on.
    bool TrySetCurrencyCount(std::string_view currencyID, std::int64_t count);
    bool MayBuy(std::string_view itemID, std::string_view currencyID, int itemAmount) const;
    // Relies on MayBuy having passed: it checks neither the save nor the amount again.
    bool TryBuy(std::string_view itemID, std::string_view currencyID, int itemAmount);

    // The order of these members matters. They are built from top to bottom, and each is given
    // references to those above it, so moving one up would hand it something not yet built.
    StoreConfigData catalogue;
    StoreData data{*this, catalogue};
    Grants grants{*this, catalogue, data};
    // The platform and the popups start out empty, and Initialize fills them in.
    Checkout checkout{*this, catalogue, data, grants, nullptr, {}};
    InappItems inappItems{checkout};
    Restores restores{checkout, inappItems};
    engine::Ref<RealMoneyPurchases> purchases = engine::Make<RealMoneyPurchases>(checkout, inappItems);

    // Mutable because the const getter DefaultCurrency fills it on first use.
    mutable engine::Ref<Currency> defaultCurrency;
    bool hasOwnBindings = false; // those of the items that are not in-app
    // Being last, it is destroyed first, before the parts its callbacks reach.
    std::vector<engine::Subscription> subscriptions;
};

} // namespace OlvexStore
