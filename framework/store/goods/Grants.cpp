/*
 * Carries out the granting and consuming of items: it changes the records in StoreData, runs the
 * bindings and raises the store's events. Bindings take effect once CreateBindings has made them.
 * Give, GivePaid and Unlock meet in GrantPack, which hands its entries to GrantContent, and that
 * calls GrantPack or Unlock again for what lies deeper. A shared list of the open packs stops
 * endless recursion, and nested transactions make one save of the whole tree.
 */
#include "framework/store/goods/Grants.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utilities/ReflectionUtility.h"
#include "framework/store/config/RemoteOverrides.h"
#include "framework/store/goods/CurrencyPackItemBinding.h"
#include "framework/store/goods/CurrencyPurchaseArgs.h"

namespace OlvexStore {

using namespace engine;
using Bindings::CurrencyPackItemBinding;
using Nembrio::Log;

DESCRIBE(IStoreItemBinding) {}
DESCRIBE(CurrencyPurchaseArgs) {
    c.Base<Nembrio::InAppPurchases::Purchase>();
}

void Grants::CreateBindings(bool ofInappItems) {
    for (const Item& item : catalogue.GetAllItems()) {
        if (item->isInapp != ofInappItems || item->bindingClassName.empty()) continue;
        // Of entries with one id, just the one that lookups return gets a binding; a later
        // duplicate must not replace it.
        if (item != catalogue.FindItem(item->itemID)) continue;
        auto binding =
            Nembrio::Utility::ReflectionUtility::CreateInstance<IStoreItemBinding>(item->bindingClassName);
        if (!binding) {
            Log::ErrorFormat("Cannot create binding for item '{0}' from type '{1}'", item->itemID,
                             item->bindingClassName);
            continue;
        }
        itemBindings.Set(item->itemID, binding);
        try {
            binding->Bind(item);
        } catch (const std::invalid_argument& error) {
            Log::Error(error.what()); // the others are sold all the same
        }
    }
}

Ref<IStoreItemBinding> Grants::BindingOf(const StoreItem& item) const {
    const Ref<IStoreItemBinding>* found = itemBindings.Find(item.itemID);
    return found ? *found : nullptr;
}

std::string Grants::FindSmallestCurrencyPack(std::string_view currencyID, std::int64_t leastAmount) const {
    std::string smallest;
    std::int64_t smallestAmount = std::numeric_limits<std::int64_t>::max();
    for (const auto& [id, binding] : itemBindings) {
        Ref<CurrencyPackItemBinding> pack = As<CurrencyPackItemBinding>(binding);
        if (!pack || pack->GetCurrencyId() != currencyID) continue;
        std::int64_t amount = pack->GetCurrencyCount();
        // Of packs that pay 100, 500 and 1000, a least amount of 300 picks 500. On a tie the
        // earlier pack stays.
        if (amount < leastAmount || amount >= smallestAmount) continue;
        smallest = id;
        smallestAmount = amount;
    }
    return smallest;
}

bool Grants::GivesNothing(const StoreItem& item) const {
    // Other items leave a record or contents; this kind depends wholly on its binding.
    if (!item.isConsumable || !item.autoconsumeOnPurchase || !item.dependentItems.empty()) return false;
    Ref<IStoreItemBinding> binding = BindingOf(item);
    if (Ref<CurrencyPackItemBinding> pack = As<CurrencyPackItemBinding>(binding))
        return pack->GetCurrencyCount() < 1 || !catalogue.FindCurrency(pack->GetCurrencyId());
    return !binding;
}

void Grants::Give(const Item& item, int count) {
    StoreData::Transaction transaction(data);
    Purchase purchase = Make<CurrencyPurchaseArgs>();
    GrantPack(item, purchase, count);
    GiveItself(item, count, purchase);
}

void Grants::GivePaid(const Item& item, const Purchase& paid, bool isRestored) {
    StoreData::Transaction transaction(data);
    GiveItself(item, 1, paid);
    // The paid purchase is shown to the item itself; its contents see one without product or token
    // that copies the two flags.
    auto forContents = Make<CurrencyPurchaseArgs>(isRestored);
    forContents->consumed = paid->Consumed();
    forContents->sandboxed = paid->Sandboxed();
    GrantPack(item, forContents);
}

void Grants::GiveItself(const Item& item, int count, const Purchase& purchase) {
    if (item->isConsumable) return AddUnits(item, count, purchase);
    ItemData& record = data.RecordOf(*item);
    // A lasting item ignores the count given: it is owned once, a count other than 0 stays, and an
    // unlocked item becomes a purchased one.
    record = {ItemState::Purchased, record.itemCount == 0 ? 1 : record.itemCount, true};
    if (Ref<IStoreItemBinding> binding = BindingOf(*item)) binding->ItemPurchased(item, purchase);
}

void Grants::AddUnits(const Item& item, int count, const Purchase& purchase) {
    Log::InfoFormat("Add Consumable Items Internal '{0}' {1}", item->itemID, count);
    if (!item->autoconsumeOnPurchase) {
        ItemData& record = data.RecordOf(*item);
        // Adds in 64 bits, as the sum may not fit an int: 2,147,483,640 plus 100 ends at
        // 2,147,483,647.
        record.itemCount = int(std::min<std::int64_t>(std::int64_t(record.itemCount) + count, INT32_MAX));
        record.countChanged = true;
        return store.ItemCountChanged.Raise(item->itemID);
    }
    Ref<IStoreItemBinding> binding = BindingOf(*item);
    for (int i = 0; binding && i < count; ++i) {
        binding->ItemPurchased(item, purchase);
        store.ItemConsumed.Raise(item->itemID);
    }
}

void Grants::Unlock(const Item& item, const Purchase& given) {
    Log::InfoFormat("Unlock Store Item '{0}'", item->itemID);
    if (ItemData& record = data.RecordOf(*item); record.itemState == ItemState::None) {
        StoreData::Transaction transaction(data);
        Purchase purchase = given ? given : Purchase(Make<CurrencyPurchaseArgs>());
        // Set before the contents and the binding run, so that an unlock of the same item from
        // within finds it owned and does not start over.
        record = {ItemState::Unlocked, 1, true};
        GrantPack(item, purchase);
        if (Ref<IStoreItemBinding> binding = BindingOf(*item)) binding->ItemPurchased(item, purchase);
    }
    // Raised for an item that was owned already, too, though nothing was given then.
    store.ItemPurchaseSuccess.Raise(item->itemID);
}

void Grants::GrantPack(const Item& pack, const Purchase& purchase, int times) {
    if (pack->dependentItems.empty()) return;
    // Takes the pack off the list even when a binding or a listener throws; left there, it would
    // be refused as a content from then on.
    struct Closing {
        std::vector<Item>& packs;
        ~Closing() { packs.pop_back(); }
    };
    openPacks.push_back(pack);
    Closing closing{openPacks};
    // Two packs with an entry of 3 units run that entry twice, 3 + 3 = 6. The entries are copied
    // because a listener may patch the configuration during the loop.
    for (int i = 0; i < times; ++i)
        for (const DependentItem& entry : std::vector(pack->dependentItems))
            GrantContent(pack, entry, purchase);
}

void Grants::GrantContent(const Item& pack, const DependentItem& entry, const Purchase& purchase) {
    Item content = catalogue.FindItem(entry.itemID);
    if (!content) {
        return Log::ErrorFormat(
            "Item '{0}' has '{1}' set as dependent item, but '{1}' is not defined in store config",
            pack->itemID, entry.itemID);
    }
    // If A holds B and B holds A, the list is A, B when A comes up again, and the entry is
    // dropped. Two packs side by side may share an item, as the first is closed by then.
    if (std::ranges::count(openPacks, content))
        return Log::ErrorFormat("Pack '{0}' contains itself. Check store config!", entry.itemID);
    if (!content->isConsumable) {
        // An owned content is not unlocked again, but its own contents are gone through, so that
        // entries added to them later still arrive.
        bool isOwned = data.StateOf(entry.itemID) != ItemState::None;
        return isOwned ? GrantPack(content, purchase) : Unlock(content, purchase);
    }
    // Comes before the test below, because a consumable pack may hold lasting items that a restore
    // has to give back.
    GrantPack(content, purchase, entry.itemCount);
    if (purchase->Restored() || entry.itemCount < 1) return;
    AddUnits(content, entry.itemCount, purchase);
    store.ItemPurchaseSuccess.Raise(entry.itemID);
}

bool Grants::TryConsume(const Item& item, int count) {
    ItemData& record = data.RecordOf(*item);
    if (record.itemCount < count) return false;
    StoreData::Transaction transaction(data);
    // Taken off before the bindings run, so that one that looks at the count finds what is left.
    record.itemCount -= count;
    record.countChanged = true;
    Ref<IStoreItemBinding> binding = BindingOf(*item);
    for (int i = 0; binding && i < count; ++i) binding->ItemPurchased(item, Make<CurrencyPurchaseArgs>());
    store.ItemCountChanged.Raise(item->itemID);
    return true;
}

void Grants::UnlockReached(const Currency& currency, std::int64_t balance) {
    if (currency.isConsumable) return;
    // The cost is a threshold and is not spent: at 500, a balance of 499 does nothing and 500
    // unlocks.
    for (const Item& item : catalogue.GetAllItems()) {
        std::int64_t threshold = GetItemCost(*item, currency.currencyID);
        if (threshold < 0 || item != catalogue.FindItem(item->itemID)) continue;
        if (item->isConsumable) {
            Log::ErrorFormat("Consumable item '{0}' cannot have cost defined in non consumable currency. "
                             "Check store config!",
                             item->itemID);
        } else if (threshold <= balance && data.StateOf(item->itemID) == ItemState::None) {
            Unlock(item);
        }
    }
}

// Needs no transaction of its own: a restored purchase adds no units, and Unlock opens one where
// something is missing.
void Grants::ReapplyPacks() {
    for (const std::string& id : data.OwnedItemIDs())
        if (Item item = catalogue.FindItem(id)) GrantPack(item, Make<CurrencyPurchaseArgs>(true));
}

} // namespace OlvexStore
