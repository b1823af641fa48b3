/*
 * Runs the store: it answers questions about the catalogue, keeps balances and items, and decides
 * whether a purchase may go ahead. Initialize loads the catalogue, attaches the save and starts
 * the purchasing parts. If the save is not there yet, OnContainerLoaded finishes the opening
 * later, which is why methods that change balances or items check data.IsLoaded() first. Changes
 * then go through data and grants, while real-money purchases and restores are handed on to their
 * own parts, which Update drives.
 */
#include "framework/store/StoreService.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/store/SimulatedStoreWording.h"
#include "framework/store/config/RemoteOverrides.h"

namespace Nembrio::Store {

DESCRIBE(StoreState) {
    c.VALUE(NotInitialized).VALUE(Initializing).VALUE(Idle).VALUE(Restoring).VALUE(Purchasing);
}
DESCRIBE(PriceFormat) {
    c.VALUE(Raw).VALUE(Name).VALUE(Symbol);
}

} // namespace Nembrio::Store

namespace OlvexStore {

using namespace engine;
using namespace Nembrio::Store;
using Nembrio::Log;
using Nembrio::InAppPurchases::IInAppPurchasesService;

DESCRIBE(StoreService) {
    c.Base<Nembrio::AsyncCoreService, IStoreService>().Formerly("OlvexStore.Store");
    // Initialize uses both of these services: it reads the container key from Core::Data() and
    // hands the purchases service to checkout.
    c.With(
        Nembrio::RequiredServices{ClassOf<Nembrio::Data::IDataService>(), ClassOf<IInAppPurchasesService>()});
    c.With(Nembrio::InitializeAfterServices{
        ClassOf<Nembrio::Logging::ILoggerConfiguratorService>(), ClassOf<Nembrio::Plugins::IPluginsService>(),
        ClassOf<Nembrio::IActivityService>(), ClassOf<Nembrio::UI::IUIService>()});
}

namespace {

// Sums and prices stop at the ends of their range instead of running over.
std::int64_t Limited(__int128_t value) {
    // Callers calculate in 128 bits and narrow here. A balance of INT64_MAX plus 5 stays INT64_MAX
    // instead of wrapping to a negative number.
    return std::int64_t(std::clamp<__int128_t>(value, INT64_MIN, INT64_MAX));
}

// Logs and refuses zero and negative amounts, so code behind this check can count on at least 1.
bool IsValidAmount(std::string_view itemID, int amount) {
    if (amount < 1) Log::ErrorFormat("The amount {0} of item '{1}' is below 1.", amount, itemID);
    return amount >= 1;
}

} // namespace

// Start and stop.

void StoreService::Initialize(std::function<void(bool)> onFinished) {
    // The catalogue comes first because the popups and the opening below read it.
    catalogue.Load(*Core::Config());
    const std::string& containerKey = Core::Data()->DefaultCloudContainerKey();
    if (containerKey.empty()) {
        Log::Error(
            "Store service requires you to set 'Core.Data.DefaultCloudContainerKey'. Check DataConfig.");
        // Nothing has been started or subscribed by now, so a refused start leaves only the
        // catalogue loaded.
        return onFinished(false);
    }
    data.Load(containerKey);
    checkout.platform = Core::GetService<IInAppPurchasesService>();
    checkout.popups.Initialize(catalogue.Popups());
    WordSimulatedStore();
    // Texts and prices follow the language, so the wording is done again after each change.
    if (const auto& texts = Core::Localization())
        subscriptions.push_back(texts->LanguageChanged.Add([](auto&&...) { WordSimulatedStore(); }));
    inappItems.Start();
    purchases->Start();
    restores.Start();
    subscriptions.push_back(catalogue.ConfigUpdated.Add({this, &StoreService::TakePatch}));
    // Subscribed after the three parts have started, so the first Update finds them running.
    subscriptions.push_back(Core::TarselHost()->Update.Add({this, &StoreService::Update}));

    if (data.IsLoaded()) {
        OpenForBusiness();
    } else {
        // In-app items do not wait for the save. Own bindings and packs do, unless InitializeItems
        // makes the bindings earlier.
        inappItems.Initialize();
        subscriptions.push_back(
            Core::Data()->ContainerInitializationSucceeded.Add({this, &StoreService::OnContainerLoaded}));
    }
    // Success is reported even while the save is still missing; callers must expect refusals until
    // it arrives.
    onFinished(true);
}

void StoreService::OnContainerLoaded(const std::string& containerKey) {
    // The event is raised with a container's key, and only the store's own container matters here.
    if (containerKey != data.ContainerKey()) return;
    // Old balances are taken over before OpenForBusiness reapplies packs, and purchases hear of
    // the save last, when the store is open.
    data.TakeOverLegacyBalances();
    OpenForBusiness();
    purchases->OnSaveLoaded();
}

// Bindings come before the packs, whose new contents may have some.
void StoreService::OpenForBusiness() {
    CreateOwnBindings();
    grants.ReapplyPacks();
    inappItems.Initialize();
}

// Bindings hold what their items give.
void StoreService::TakePatch() {
    data.ApplyInitialAmounts();
    // Only bindings that already exist are made again: own ones once the flag is set, in-app ones
    // once those items are ready.
    if (hasOwnBindings) grants.CreateBindings(false);
    if (inappItems.AreReady()) grants.CreateBindings(true);
}

void StoreService::CreateOwnBindings() {
    // The exchange reads the flag and sets it in one step, so the bindings are made by whichever
    // of OpenForBusiness and InitializeItems comes first, and a nested call does nothing.
    if (!std::exchange(hasOwnBindings, true)) grants.CreateBindings(false);
}

void StoreService::Deinitialize(std::function<void()> onDone) {
    // Events are cut off first, so no update or patch reaches a stopped part. The save and the
    // catalogue go last, because the parts being stopped hold references to them.
    subscriptions.clear();
    purchases->Stop();
    restores.Stop();
    inappItems.Stop();
    data.Unload();
    catalogue.Unload();
    onDone();
}

void StoreService::Update() {
    inappItems.Update();
    purchases->Update();
    restores.Update();
}

// The catalogue.

Ref<ICurrency> StoreService::DefaultCurrency() const {
    // Looked up on first use and then kept. As long as the catalogue gives null, each call looks
    // again.
    if (!defaultCurrency) defaultCurrency = catalogue.DefaultCurrency();
    return defaultCurrency;
}

Ref<ICurrency> StoreService::GetCurrency(std::string_view currencyID) const {
    return catalogue.FindCurrency(currencyID);
}

std::vector<std::string> StoreService::GetAllCurrencyIDs() const {
    std::vector<std::string> ids;
    for (const Ref<Currency>& currency : catalogue.GetAllCurrencies()) ids.push_back(currency->currencyID);
    return ids;
}

bool StoreService::IsCurrencyDefined(std::string_view currencyID) const {
    return bool(catalogue.FindCurrency(currencyID));
}

bool StoreService::IsCurrencyConsumable(std::string_view currencyID) const {
    Ref<Currency> currency = catalogue.FindCurrency(currencyID);
    return currency && currency->isConsumable;
}

Ref<IStoreItem> StoreService::GetStoreItem(std::string_view itemID) const {
    if (!catalogue.HasItems()) Log::ErrorFormat("Undefined item {0}", itemID);
    return catalogue.FindItem(itemID);
}

std::vector<std::string> StoreService::GetAllItemIDs() const {
    std::vector<std::string> ids;
    for (const Ref<StoreItem>& item : catalogue.GetAllItems()) ids.push_back(item->itemID);
    return ids;
}

std::vector<Ref<IStoreItem>> StoreService::GetAllItems() const {
    std::vector<Ref<StoreItem>> items = catalogue.GetAllItems();
    // A vector of StoreItem references does not convert to one of interface references, so it is
    // rebuilt element by element.
    return {items.begin(), items.end()};
}

bool StoreService::IsItemDefined(std::string_view itemID) const {
    return bool(catalogue.FindItem(itemID));
}

bool StoreService::IsItemConsumable(std::string_view itemID) const {
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    return item && item->isConsumable;
}

bool StoreService::IsItemUnlockDependent(std::string_view itemID, std::string_view dependencyItemID) const {
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    return item && item->FindDependent(dependencyItemID);
}

std::optional<IStoreService::Parameters> StoreService::GetItemParameters(std::string_view itemID) const {
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    // An unknown item and an item without parameters both give nullopt, so a returned set has been
    // filled from at least one entry.
    if (!item || item->bindingParameters.empty()) return std::nullopt;
    Parameters parameters;
    for (const auto& [name, value] : item->bindingParameters)
        parameters.Set(name, GetItemConfigParameter(itemID, name, value));
    return parameters;
}

// Balances.

std::int64_t StoreService::GetCurrencyCount(std::string_view currencyID) const {
    return data.Balance(currencyID);
}

// SetCurrencyCount, AddCurrency and TryReduceCurrency all come through here and share its checks.
// On false the balance is untouched.
bool StoreService::TrySetCurrencyCount(std::string_view currencyID, std::int64_t count) {
    Ref<Currency> currency = catalogue.FindCurrency(currencyID);
    if (!currency) {
        Log::ErrorFormat("Undefined currency '{0}'", currencyID);
        return false;
    }
    if (!data.IsLoaded()) {
        Log::ErrorFormat("Cannot set count of currency '{0}' until data container '{1}' is initialized.",
                         currencyID, data.ContainerKey());
        return false;
    }
    // The transaction spans both steps, so the unlocks and the balance that caused them belong to
    // one change.
    StoreData::Transaction transaction(data);
    // Runs before the balance is written and is therefore given the new count; data still holds
    // the old one.
    grants.UnlockReached(*currency, count);
    data.SetBalance(currencyID, count);
    return true;
}

void StoreService::SetCurrencyCount(std::string_view currencyID, std::int64_t count) {
    TrySetCurrencyCount(currencyID, count);
}

void StoreService::AddCurrency(std::string_view currencyID, std::int64_t amount) {
    // The sum is made in 128 bits, so it cannot overflow before Limited cuts it.
    TrySetCurrencyCount(currencyID, Limited(__int128_t(data.Balance(currencyID)) + amount));
}

bool StoreService::TryReduceCurrency(std::string_view currencyID, std::int64_t amount) {
    if (amount < 0) Log::ErrorFormat("Cannot reduce currency '{0}' by {1}.", currencyID, amount);
    std::int64_t balance = data.Balance(currencyID);
    // A negative amount is logged above and refused here. With a balance of 50, reducing by 50
    // leaves 0 and succeeds, while 51 fails and changes nothing.
    return amount >= 0 && balance >= amount && TrySetCurrencyCount(currencyID, balance - amount);
}

// Goods.

bool StoreService::IsItemPurchased(std::string_view itemID) const {
    // Any state but None counts, so items that were unlocked without money are included.
    // Consumables never count as purchased, whatever their record says.
    return data.StateOf(itemID) != ItemState::None && !IsItemConsumable(itemID);
}

bool StoreService::IsItemPurchasedForRealMoney(std::string_view itemID) const {
    // Narrower than IsItemPurchased: only the Purchased state will do.
    return data.StateOf(itemID) == ItemState::Purchased && !IsItemConsumable(itemID);
}

int StoreService::GetItemCount(std::string_view itemID) {
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    return item ? data.RecordOf(*item).itemCount : 0;
}

void StoreService::UnlockStoreItem(std::string_view itemID) {
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    if (!item) {
        Log::ErrorFormat("Item with identifier '{0}' not found", itemID);
    } else if (item->isConsumable) {
        Log::Error("Cannot Unlock consumable items. Use AddConsumableItems instead");
    } else if (!data.IsLoaded()) {
        Log::ErrorFormat("Cannot unlock item '{0}' until data container '{1}' is initialized.", itemID,
                         data.ContainerKey());
    } else {
        // Success leaves here. The branches that logged an error fall through to Refuse, so a
        // failed unlock is also reported to the purchases part.
        return grants.Unlock(item);
    }
    purchases->Refuse(std::string(itemID));
}

void StoreService::AddConsumableItems(std::string_view itemID, int count) {
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    if (!item || !item->isConsumable)
        return Log::Error(
            "Cannot use AddConsumableItems on non consumable item. Try using UnlockStoreItem instead");
    if (!data.IsLoaded()) {
        return Log::ErrorFormat("Cannot add consumable item '{0}' until data container '{1}' is initialized.",
                                itemID, data.ContainerKey());
    }
    if (!IsValidAmount(itemID, count)) return;
    // The items are given before the event is raised, so listeners already see the new count. The
    // event carries the item's own id, not the caller's view.
    grants.Give(item, count);
    ItemPurchaseSuccess.Raise(item->itemID);
}

bool StoreService::ConsumeItem(std::string_view itemID, int amountToConsume) {
    if (!data.IsLoaded()) {
        Log::ErrorFormat("Cannot consume item '{0}' until data container '{1}' is initialized.", itemID,
                         data.ContainerKey());
        return false;
    }
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    // Of these refusals, only an amount below 1 is logged here.
    if (!item || !item->isConsumable || !IsValidAmount(itemID, amountToConsume)) return false;
    if (!grants.TryConsume(item, amountToConsume)) return false;
    ItemConsumed.Raise(item->itemID);
    return true;
}

// Prices.

std::int64_t StoreService::GetItemCurrencyCost(std::string_view itemID, std::string_view currencyID) const {
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    // An unknown item costs -1. Callers treat any negative cost as "no price", so 0 remains a real
    // price.
    return item ? GetItemCost(*item, currencyID) : -1;
}

bool StoreService::CanPurchaseForCurrency(std::string_view itemID) const {
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    return item && !item->itemsCurrencyCosts.empty();
}

bool StoreService::CanPurchaseForCurrency(std::string_view itemID, std::string_view currencyID,
                                          std::int64_t itemAmount) const {
    std::int64_t cost = GetItemCurrencyCost(itemID, currencyID);
    // The product is made in 128 bits: a cost of 5,000,000,000,000,000,000 times 2 would not fit
    // in 64. With a cost of 30 and an amount of 3, a balance of 90 is just enough.
    return cost >= 0 && data.Balance(currencyID) >= __int128_t(cost) * itemAmount;
}

std::string StoreService::GetMinimumSufficientPackToBuyItem(std::string_view itemID,
                                                            std::string_view currencyID,
                                                            std::int64_t itemCount) const {
    // At a cost of 30, four items need 120; a balance of 100 leaves 20 missing, and a pack for 20
    // is sought. If nothing is missing, the result is empty. A cost of -1 also ends that way for a
    // positive count and a balance that is not negative.
    __int128_t missing =
        __int128_t(GetItemCurrencyCost(itemID, currencyID)) * itemCount - data.Balance(currencyID);
    return missing > 0 ? grants.FindSmallestCurrencyPack(currencyID, Limited(missing)) : "";
}

std::string StoreService::GetItemFormattedPrice(std::string_view itemID, std::string_view currencyID,
                                                PriceFormat format) const {
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    // The platform is null until Initialize has set it.
    auto product = checkout.platform ? checkout.platform->GetProduct(itemID) : nullptr;
    // Real-money prices are given only when no currency is named and the platform knows the
    // product. Everything else is priced in a store currency below.
    if (item && item->isInapp && product && currencyID.empty()) {
        if (format == PriceFormat::Symbol) return product->Price();
        if (format == PriceFormat::Raw) return product->TrimmedPrice();
        if (format == PriceFormat::Name) return product->TrimmedPrice() + " " + product->CurrencyCode();
    }
    Ref<Currency> currency = catalogue.FindCurrency(currencyID);
    if (!currency) return "N/A";
    std::int64_t cost = GetItemCurrencyCost(itemID, currencyID);
    if (format == PriceFormat::Raw) return ToText(cost);
    // Logging does not end the call: Symbol goes on and is formatted with the same pattern as
    // Name.
    if (format == PriceFormat::Symbol) Log::Error("Symbol formatting for currencies not yet implemented");
    const std::string& pattern = currency->priceFormatLocalizedStringKey;
    bool isNamed = format == PriceFormat::Name || format == PriceFormat::Symbol;
    return isNamed && !pattern.empty() ? Format(pattern, cost) : "N/A";
}

// Buying.

bool StoreService::TryItemPurchaseForCurrency(std::string_view itemID, std::string_view currencyID,
                                              int itemAmount) {
    std::string id(itemID); // a listener may change what the caller's view looks at
    // MayBuy judges the store and the request, TryBuy the item and its price; the second runs only
    // if the first agrees. One event follows either way, raised after the transaction in TryBuy
    // has closed.
    bool isBought = MayBuy(id, currencyID, itemAmount) && TryBuy(id, currencyID, itemAmount);
    (isBought ? ItemPurchaseSuccess : ItemPurchaseFail).Raise(id);
    return isBought;
}

bool StoreService::MayBuy(std::string_view itemID, std::string_view currencyID, int itemAmount) const {
    // Only a running restore or purchase blocks the sale. In-app items that are not ready do not,
    // since no real money is involved.
    if (StoreState state = State(); state == StoreState::Restoring || state == StoreState::Purchasing) {
        Log::InfoFormat("Cannot start purchase process. Current Store State is '{0}'", state);
    } else if (!data.IsLoaded()) {
        Log::ErrorFormat(
            "Cannot purchase item '{0}' for currency '{1}' until data container '{2}' is initialized.",
            itemID, currencyID, data.ContainerKey());
    } else if (!IsCurrencyConsumable(currencyID)) {
        Log::ErrorFormat("Cannot purchase items with non consumable currency '{0}'", currencyID);
    } else {
        // An unknown currency never gets here, because IsCurrencyConsumable is false for it too.
        return IsValidAmount(itemID, itemAmount);
    }
    return false;
}

bool StoreService::TryBuy(std::string_view itemID, std::string_view currencyID, int itemAmount) {
    Log::InfoFormat("Try Item Purchase For Currency, '{0}' for '{1}'", itemID, currencyID);
    Ref<StoreItem> item = catalogue.FindItem(itemID);
    std::int64_t cost = GetItemCurrencyCost(itemID, currencyID);
    // A non-consumable is sold once, whatever amount was asked. At a cost of 40 and a balance of
    // 100, an amount of 3 leaves -20 for a consumable and 60 for anything else.
    int units = item && item->isConsumable ? itemAmount : 1;
    // Worked out before the checks, but it means something only once the item is known and the
    // cost is not negative; the branches below test in that order.
    __int128_t left = data.Balance(currencyID) - __int128_t(cost) * units;
    if (!item) {
        Log::InfoFormat("Failed to find item with ID '{0}' in store configuration.", itemID);
    } else if (cost < 0) {
        Log::InfoFormat("Item '{0}' has no cost in currency '{1}'", itemID, currencyID);
    } else if (left < 0) {
        Log::InfoFormat("Cannot afford item '{0}' for currency '{1}'", itemID, currencyID);
    } else if (grants.GivesNothing(*item)) {
        Log::ErrorFormat("Item '{0}' would give nothing. Check store config!", itemID);
    } else {
        // An owned item counts as bought without being charged again, and the caller still raises
        // ItemPurchaseSuccess.
        if (IsItemPurchased(itemID)) return true;
        // Payment and goods share one transaction, so neither is recorded as a separate change.
        StoreData::Transaction transaction(data);
        // It fits in 64 bits: the cost is not negative and units is at least 1, so the rest lies
        // between 0 and the old balance.
        data.SetBalance(currencyID, std::int64_t(left));
        grants.Give(item, units);
        return true;
    }
    return false;
}

StoreState StoreService::State() const {
    // The order sets the priority: a restore hides a purchase, and both hide the state of the
    // in-app items. Idle therefore means that none of them is busy.
    if (restores.IsRestoring()) return StoreState::Restoring;
    if (purchases->IsPurchasing()) return StoreState::Purchasing;
    if (inappItems.AreInitializing()) return StoreState::Initializing;
    return inappItems.AreReady() ? StoreState::Idle : StoreState::NotInitialized;
}

void StoreService::InitializeItems(Callback callback) {
    // Own bindings are made first, even if the save has not opened the store yet.
    CreateOwnBindings();
    inappItems.Initialize(std::move(callback));
}

void StoreService::TryItemPurchaseForRealMoney(std::string_view itemID, PurchaseCallback callback) {
    // The id is copied, so the purchase does not depend on the caller's text.
    purchases->Buy(std::string(itemID), std::move(callback));
}

void StoreService::RestoreItems(Callback callback) {
    restores.Restore(std::move(callback));
}

} // namespace OlvexStore
