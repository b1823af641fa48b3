#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/services/ICoreService.h"

#include <optional>
#include <string>
#include <vector>

namespace Nembrio::InAppPurchases {
class IPurchase; // "framework/store/purchases/IPurchase.h"
}

namespace Nembrio::Store {

// Where the store stands with the platform that takes real money.
enum class StoreState : std::int32_t {
    NotInitialized = 0,
    Initializing = 1,
    Idle = 2,
    Restoring = 3,
    Purchasing = 4,
};

// For a real price: "4.99", "4.99 EUR", and as the platform writes it.
enum class PriceFormat : std::int32_t { Raw = 0, Name = 1, Symbol = 2 };

using StoreItemEventDelegate = engine::Delegate<void(const std::string& itemID)>;
using StoreItemCurrencyEventDelegate =
    engine::Delegate<void(const std::string& itemID, const std::string& currencyID)>;
using StoreCurrencyEventDelegate = engine::Delegate<void(const std::string& currencyID, std::int64_t count)>;
using StoreCurrencyChangedFromEventDelegate =
    engine::Delegate<void(const std::string& currencyID, std::int64_t count, std::int64_t previousCount)>;

// Something of which the player has a balance.
class ICurrency {
public:
    virtual ~ICurrency() = default;

    virtual const std::string& CurrencyID() const = 0;
    virtual const std::string& CurrencyNameLocaleKey() const = 0;
    virtual const std::string& CurrencyPriceFormatLocaleKey() const = 0;
    // Any other is never spent: its balance unlocks the items whose cost it has reached.
    virtual bool IsConsumable() const = 0;
};

// Something that the player can own or hold a number of.
class IStoreItem {
public:
    virtual ~IStoreItem() = default;

    virtual const std::string& ItemID() const = 0;
    virtual const std::string& ItemNameLocaleKey() const = 0;
    virtual const std::string& ItemDescriptionLocaleKey() const = 0;
    virtual int ValueInCents() const = 0;
    virtual bool IsInapp() const = 0; // sold for real money
    virtual bool IsConsumable() const = 0;
    virtual bool AutoconsumeOnPurchase() const = 0;
    virtual std::vector<std::string> DependentItemIDs() const = 0; // what comes with it as a pack
    // As configured, 0 without a price. What it sells for is IStoreService::GetItemCurrencyCost.
    virtual int GetCurrencyCost(std::string_view currencyID) const = 0;
    virtual int GetDependentItemCount(std::string_view itemID) const = 0;
};

// The player's money and goods: `Core::Store()`. A request that it refuses is logged and changes nothing.
//
//     Core::Store()->AddCurrency("Gold", 300);
//     if (Core::Store()->TryItemPurchaseForCurrency("saloon", "Gold")) DriveOut();
//
// Forms without a currency take the default one.
class IStoreService : public virtual ICoreService {
public:
    using Callback = engine::Delegate<void(bool succeeded)>;
    using PurchaseCallback = engine::Delegate<void(const std::string& itemID, bool succeeded)>;
    using Parameters = engine::OrderedMap<std::string, std::string>;
    using ItemEvent = engine::Event<const std::string&>;

    // The catalogue. An id that it lacks gives none or false.
    virtual engine::Ref<ICurrency> DefaultCurrency() const = 0; // never none, but its id may be empty
    virtual engine::Ref<ICurrency> GetCurrency(std::string_view currencyID) const = 0;
    virtual std::vector<std::string> GetAllCurrencyIDs() const = 0;
    virtual bool IsCurrencyDefined(std::string_view currencyID) const = 0;
    virtual bool IsCurrencyConsumable(std::string_view currencyID) const = 0;
    virtual engine::Ref<IStoreItem> GetStoreItem(std::string_view itemID) const = 0;
    virtual std::vector<std::string> GetAllItemIDs() const = 0;
    virtual std::vector<engine::Ref<IStoreItem>> GetAllItems() const = 0;
    virtual bool IsItemDefined(std::string_view itemID) const = 0;
    virtual bool IsItemConsumable(std::string_view itemID) const = 0;
    virtual bool IsItemUnlockDependent(std::string_view itemID, std::string_view dependencyItemID) const = 0;
    // Those of its binding, with remote values in their places. None when it has none.
    virtual std::optional<Parameters> GetItemParameters(std::string_view itemID) const = 0;

    // Balances.
    virtual std::int64_t GetCurrencyCount(std::string_view currencyID) const = 0; // -1 for an unknown one
    virtual void SetCurrencyCount(std::string_view currencyID, std::int64_t count) = 0;
    virtual void AddCurrency(std::string_view currencyID, std::int64_t amount) = 0; // may go below 0
    virtual bool TryReduceCurrency(std::string_view currencyID, std::int64_t amount) = 0;
    std::int64_t GetCurrencyCount() const { return GetCurrencyCount(DefaultID()); }
    void SetCurrencyCount(std::int64_t count) { SetCurrencyCount(DefaultID(), count); }
    void AddCurrency(std::int64_t amount) { AddCurrency(DefaultID(), amount); }
    bool TryReduceCurrency(std::int64_t amount) { return TryReduceCurrency(DefaultID(), amount); }

    // Goods. A lasting item is owned or not; consumable ones are counted and never owned.
    virtual bool IsItemPurchased(std::string_view itemID) const = 0;             // bought or unlocked
    virtual bool IsItemPurchasedForRealMoney(std::string_view itemID) const = 0; // bought, for whatever
    virtual int GetItemCount(std::string_view itemID) = 0;
    virtual void UnlockStoreItem(std::string_view itemID) = 0;
    virtual void AddConsumableItems(std::string_view itemID, int count) = 0;
    virtual bool ConsumeItem(std::string_view itemID, int amountToConsume = 1) = 0;

    // Prices. The cost is -1 where the item has no price.
    virtual std::int64_t GetItemCurrencyCost(std::string_view itemID, std::string_view currencyID) const = 0;
    std::int64_t GetItemCurrencyCost(std::string_view itemID) const {
        return GetItemCurrencyCost(itemID, DefaultID());
    }
    // The first two ask for a price only; the third also for the balance.
    virtual bool CanPurchaseForCurrency(std::string_view itemID) const = 0;
    bool CanPurchaseForCurrency(std::string_view itemID, std::string_view currencyID) const {
        return GetItemCurrencyCost(itemID, currencyID) != -1;
    }
    virtual bool CanPurchaseForCurrency(std::string_view itemID, std::string_view currencyID,
                                        std::int64_t itemAmount) const = 0;
    bool IsItemAffordable(std::string_view itemID, std::string_view currencyID) const {
        return CanPurchaseForCurrency(itemID) &&
               GetCurrencyCount(currencyID) >= GetItemCurrencyCost(itemID, currencyID);
    }
    bool IsItemAffordable(std::string_view itemID) const { return IsItemAffordable(itemID, DefaultID()); }
    // The smallest currency pack that makes up what is missing. Empty when nothing is, or none suffices.
    virtual std::string GetMinimumSufficientPackToBuyItem(std::string_view itemID,
                                                          std::string_view currencyID,
                                                          std::int64_t itemCount = 1) const = 0;
    // The real price when the currency is empty. "N/A" when there is none to show.
    virtual std::string GetItemFormattedPrice(std::string_view itemID, std::string_view currencyID,
                                              PriceFormat format) const = 0;

    // Buying for a currency. An item that is owned already counts as bought and costs nothing.
    virtual bool TryItemPurchaseForCurrency(std::string_view itemID, std::string_view currencyID,
                                            int itemAmount = 1) = 0;
    bool TryItemPurchaseForCurrency(std::string_view itemID, int itemAmount = 1) {
        return TryItemPurchaseForCurrency(itemID, DefaultID(), itemAmount);
    }

    // Real money. Each callback is answered exactly once.
    virtual StoreState State() const = 0;
    virtual void InitializeItems(Callback callback = {}) = 0; // the store does it by itself when it must
    virtual void TryItemPurchaseForRealMoney(std::string_view itemID, PurchaseCallback callback = {}) = 0;
    virtual void RestoreItems(Callback callback = {}) = 0;

    ItemEvent ItemPurchasePopupOpened;
    ItemEvent ItemPurchaseStart;   // real money is about to be asked for
    ItemEvent ItemPurchaseSuccess; // bought, unlocked or added; also for a request of what is owned
    // Just before the ItemPurchaseSuccess of what was paid with real money.
    engine::Event<const std::string&, const engine::Ref<InAppPurchases::IPurchase>&> InAppItemPurchaseSuccess;
    ItemEvent ItemPurchaseFail;
    ItemEvent ItemConsumed;
    ItemEvent ItemCountChanged;
    engine::Event<const std::string&, std::int64_t> CurrencyCountChanged;
    engine::Event<const std::string&, std::int64_t, std::int64_t> CurrencyCountChangedFrom; // new, previous
    engine::Event<> RestoreStarted;
    engine::Event<> RestoreSuccess;
    engine::Event<> RestoreFail;
    engine::Event<> StoreInitializationStarted;
    engine::Event<> StoreInitializationSuccess;
    engine::Event<> StoreInitializationFail;

private:
    const std::string& DefaultID() const { return DefaultCurrency()->CurrencyID(); }
};

} // namespace Nembrio::Store
