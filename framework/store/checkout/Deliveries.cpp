/*
 * Grants the goods of paid purchases and has the result saved. Receive and GiveBack both pass
 * through Admit, which looks up the item and checks that the save is loaded and can be written,
 * and then through TryGrant, which changes the data in one transaction. A normal grant also leaves
 * its token in the save and an entry in the news list, which the owner takes out once the platform
 * has answered or its time is up.
 */
#include "framework/store/checkout/Deliveries.h"

#include "engine/base/Guarded.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"

namespace OlvexStore {

using namespace engine;
using Nembrio::Log;

DESCRIBE(Deliveries) {}

void Deliveries::Admit(const Purchase& purchase, std::function<void(Ref<StoreItem>)> callback) {
    std::string itemID = purchase->Product()->Id();
    Log::InfoFormat("InAppPurchasesPurchaseSuccess '{0}'", itemID);
    Ref<StoreItem> item = checkout.catalogue.FindItem(itemID);
    if (!item) {
        Log::WarningFormat(
            "InAppPurchasesPurchaseSucceeded will be ignored. Item '{0}' is not defined in store config.",
            itemID);
        return callback(nullptr);
    }
    if (!checkout.data.IsLoaded()) {
        cameTooEarly = true;
        return callback(nullptr);
    }
    // A save that cannot be written turns the item into null, so callers have one refusal to
    // handle.
    auto answer = [item, callback](const std::string&, bool canSave) { callback(canSave ? item : nullptr); };
    Core::Data()->CanSave(checkout.data.ContainerKey(), {this, answer});
}

void Deliveries::RetryRefused() {
    // The flag is cleared before the call, so one restore serves however many purchases were
    // refused, and a refusal during that restore can set it again.
    if (std::exchange(cameTooEarly, false)) checkout.platform->RestorePurchases();
}

void Deliveries::Receive(const Purchase& purchase, Delegate<void(bool)> onSaved) {
    auto answer = [onSaved](const std::string&, bool isSaved) {
        if (onSaved) onSaved(isSaved);
    };
    Admit(purchase, [=, this](Ref<StoreItem> item) {
        if (!item) return answer("", false);
        // Say token "t1" is granted but its save fails: the answer is false. When "t1" comes
        // again, HasToken is true, TryGrant is skipped, and the save alone is tried again.
        if (!checkout.data.HasToken(purchase->Token()) && !TryGrant(item, purchase, false))
            return answer("", false);
        // Also for a token that is listed: the save of its grant may have failed.
        Core::Data()->Save(checkout.data.ContainerKey(), answer);
    });
}

void Deliveries::GiveBack(const Purchase& purchase, Delegate<void(bool)> callback) {
    Admit(purchase, [=, this](Ref<StoreItem> item) {
        bool isGiven = item && !item->isConsumable && !checkout.store.IsItemPurchased(item->itemID) &&
                       TryGrant(item, purchase, true);
        if (callback) callback(isGiven);
    });
}

// The token comes last, so that a purchase whose binding throws stays with the platform.
bool Deliveries::TryGrant(const Ref<StoreItem>& item, const Purchase& purchase, bool isRestored) {
    if (checkout.grants.GivesNothing(*item)) {
        Log::ErrorFormat("Item '{0}' would give nothing. Check store config!", item->itemID);
        return false;
    }
    bool isGranted = false;
    Guarded("the grant of a purchase", [&] {
        StoreData::Transaction transaction(checkout.data);
        checkout.grants.GivePaid(item, purchase, isRestored);
        // Reached when GivePaid has not thrown. A restored grant stops after this, so it leaves
        // neither token nor news, and GiveBack's callback tells the outcome instead.
        isGranted = true;
        if (isRestored) return;
        checkout.data.AddToken(purchase->Token());
        news.push_back({purchase, Make<Errand>()});
        news.back().wait->AwaitPlatform();
    });
    return isGranted;
}

void Deliveries::KeepOnly(const std::vector<std::string>& tokens) {
    if (checkout.data.IsLoaded()) checkout.data.KeepTokens(tokens);
}

Deliveries::Purchase Deliveries::TakeNews(const std::string& token) {
    auto found = std::ranges::find(news, token, [](const News& entry) { return entry.purchase->Token(); });
    if (found == news.end()) return nullptr;
    // Copied out first, because erase destroys the entry that holds it.
    Purchase purchase = found->purchase;
    news.erase(found);
    return purchase;
}

Deliveries::Purchase Deliveries::TakeOverdueNews() {
    // Looking at the front is enough: entries are appended with the same patience, so the oldest
    // falls due first.
    if (news.empty() || !news.front().wait->IsOverdue()) return nullptr;
    return TakeNews(news.front().purchase->Token());
}

bool Deliveries::HasNewsOf(const std::string& itemID) const {
    return std::ranges::any_of(news,
                               [&](const News& entry) { return entry.purchase->Product()->Id() == itemID; });
}

} // namespace OlvexStore
