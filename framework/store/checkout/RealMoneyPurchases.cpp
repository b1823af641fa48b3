/*
 * Takes a purchase from Buy through readiness, the query popup and the save check to the platform,
 * then from the platform's update to a popup, the buyer's callback and the store's events. The
 * optional request is the shared state: its presence blocks another Buy, and its errand's deadline
 * marks the stretch in which a platform outcome for the same item belongs to it. Outcomes outside
 * that stretch are told as events without touching the request. Succeed and FailRequest stop the
 * deadline before their popup, and AnswerRequest ends the request.
 */
#include "framework/store/checkout/RealMoneyPurchases.h"

#include "engine/base/Guarded.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"

namespace OlvexStore {

using namespace engine;
using Nembrio::Log;
using Nembrio::InAppPurchases::PurchaseFailureReason;
using Nembrio::InAppPurchases::PurchaseState;
using Nembrio::Store::StoreState;

DESCRIBE(RealMoneyPurchases) {}

namespace {

void TellBuyer(const RealMoneyPurchases::Callback& callback, const std::string& itemID, bool succeeded) {
    // Guarded, so that a callback that throws does not keep the caller from raising its events.
    if (callback) Guarded("a callback", [&] { callback(itemID, succeeded); });
}

// Whether the failure of this item concerns the store.
bool LogFailure(const StoreConfigData& catalogue, const std::string& itemID) {
    Log::InfoFormat("InAppPurchasesPurchaseFail '{0}'", itemID);
    if (catalogue.FindItem(itemID)) return true;
    Log::WarningFormat(
        "InAppPurchasesPurchaseFail will be ignored. Item '{0}' is not defined in store config.", itemID);
    return false;
}

} // namespace

void RealMoneyPurchases::Start() {
    if (!checkout.platform) return;
    Nembrio::InAppPurchases::IInAppPurchasesService& platform = *checkout.platform;
    platform.SetReceiver(deliveries);
    subscriptions.push_back(platform.PurchaseUpdated.Add({this, &RealMoneyPurchases::OnPurchaseUpdated}));
    // Purchases that a restore turns up are then told by events alone, unless the request is
    // waiting for one.
    subscriptions.push_back(platform.WillRestorePurchases.Add([this] { showPurchasePopups = false; }));
    subscriptions.push_back(platform.RestorePurchasesSucceeded.Add([this] { OnRestoreEnded(true); }));
    subscriptions.push_back(platform.RestorePurchasesFailed.Add([this] { OnRestoreEnded(false); }));
}

// The receiver stays: without one, a purchase that comes before the platform stops would be consumed unseen.
void RealMoneyPurchases::Stop() {
    subscriptions.clear();
    if (!request) return;
    request->errand->HideActivity();
    // The goods may have been granted while the platform's update is still to come, and then the
    // buyer must hear true. IsWaiting is asked as well because news of the same item from before
    // the platform was asked belongs to another purchase.
    AnswerRequest(request->isGranted ||
                  (request->errand->IsWaiting() && deliveries->HasNewsOf(request->itemID)));
}

void RealMoneyPurchases::Update() {
    // Granted goods go first, as a success. A request whose item has news is not failed at its own
    // deadline but waits for that of the news. With a patience of 60 s, say, a request made at 0 s
    // and granted at 40 s is settled by 100 s, not failed at 60 s.
    if (Purchase granted = deliveries->TakeOverdueNews()) Succeed(granted);
    if (request && request->errand->IsOverdue() && !deliveries->HasNewsOf(request->itemID))
        Fail(request->itemID);
}

// From the request to the platform.

void RealMoneyPurchases::Buy(const std::string& itemID, Callback callback) {
    Log::InfoFormat("Try Item Purchase For Real Money {0}", itemID);
    Ref<StoreItem> item = checkout.catalogue.FindItem(itemID);
    if (!item || !item->isInapp) {
        Log::InfoFormat(item ? "Store item with ID '{0}' cannot be purchased with real currency."
                             : "Failed to find item with ID '{0}' in store configuration.",
                        itemID);
        return Refuse(itemID, callback);
    }
    StoreState state = checkout.store.State();
    // The request is tested too, since it exists before IsPurchasing turns true, while the items
    // are still being prepared. A store that is not initialized is let through because WhenReady
    // below starts the initialization.
    if (request || (state != StoreState::NotInitialized && state != StoreState::Idle)) {
        Log::InfoFormat("Cannont start purchase process. Current Store State is '{0}'", state);
        TellBuyer(callback, itemID, false);
        return checkout.store.ItemPurchaseFail.Raise(itemID);
    }
    // An item that is already owned is answered as a success without asking the platform.
    if (checkout.store.IsItemPurchased(itemID)) {
        TellBuyer(callback, itemID, true);
        return checkout.store.ItemPurchaseSuccess.Raise(itemID);
    }
    showPurchasePopups = true;
    request = Request{itemID, std::move(callback)};
    if (items.AreReady()) return Query();
    // The temporary Ref keeps the errand alive through the call: without an activity service the
    // next step runs inside it and may end the request.
    Ref(request->errand)->ShowActivity([this] { items.WhenReady(Step(&RealMoneyPurchases::OnItemsReady)); });
}

void RealMoneyPurchases::Refuse(const std::string& itemID, Callback callback) {
    bool isKnown = LogFailure(checkout.catalogue, itemID);
    TellBuyer(callback, itemID, false);
    if (isKnown) checkout.store.ItemPurchaseFail.Raise(itemID);
}

Delegate<void(bool)> RealMoneyPurchases::Step(void (RealMoneyPurchases::*step)(bool)) {
    // Bound to the errand, so the delegate dies with the request. This is why the steps can use
    // request without testing it.
    return {request->errand.Get(), [this, step](bool answer) { (this->*step)(answer); }};
}

void RealMoneyPurchases::OnItemsReady(bool areReady) {
    if (!areReady) return FailRequest(checkout.popups.StoreNotReadyPopup);
    request->errand->HideActivity();
    Query();
}

void RealMoneyPurchases::Query() {
    Log::Info("ProcessInappPurchase");
    request->hasReachedQuery = true;
    // The ID and the next step are taken before the event and the popup, as either may end the
    // request they come from.
    std::string itemID = request->itemID;
    Delegate<void(bool)> next = Step(&RealMoneyPurchases::HandOver);
    if (checkout.popups.PurchaseQueryPopup.IsEnabled()) checkout.store.ItemPurchasePopupOpened.Raise(itemID);
    checkout.popups.PurchaseQueryPopup.ShowPopup(itemID, next);
}

void RealMoneyPurchases::HandOver(bool isWanted) {
    // Declining counts as a failure: the callback gets false and ItemPurchaseFail is raised.
    if (!isWanted) return FailRequest({});
    Log::Info("Call Store Purchase Item");
    Delegate<void(bool)> next = Step(&RealMoneyPurchases::AskPlatform);
    // The listeners get a copy of the ID, which stays valid if one of them ends the request.
    checkout.store.ItemPurchaseStart.Raise(std::string(request->itemID));
    if (!next) return; // a listener has stopped the services
    Ref(request->errand)->ShowActivity([this, next] {
        Core::Data()->CanSave(checkout.data.ContainerKey(), [next](const std::string&, bool canSave) {
            if (next) next(canSave);
        });
    });
}

void RealMoneyPurchases::AskPlatform(bool canSave) {
    std::string itemID = request->itemID;
    Ref<StoreItem> item = checkout.catalogue.FindItem(itemID);
    // Set before the checks, because Fail reaches the request through AwaitsPlatformFor, which
    // needs a running deadline. Without it the refusals below would leave the buyer unanswered. It
    // also covers a platform that answers within Purchase.
    request->errand->AwaitPlatform();
    if (!checkout.platform) {
        Log::ErrorFormat("Store Service is unable to purchase InApp '{0}' because In-App Purchases Service "
                         "is not installed.",
                         itemID);
    } else if (!item || checkout.grants.GivesNothing(*item)) {
        Log::ErrorFormat("Item '{0}' would give nothing. Check store config!", itemID);
    } else if (canSave) {
        Log::InfoFormat("Core.GetService<IInAppPurchasesService>().Purchase '{0}'", itemID);
        return checkout.platform->Purchase(itemID);
    }
    Fail(itemID);
}

bool RealMoneyPurchases::AwaitsPlatformFor(const std::string& itemID) const {
    return request && request->errand->IsWaiting() && request->itemID == itemID;
}

// From the platform to the answer.

void RealMoneyPurchases::OnPurchaseUpdated(const Purchase& purchase) {
    // Its goods are given, whatever has become of saving and consuming.
    if (Purchase granted = deliveries->TakeNews(purchase->Token()))
        return Succeed(purchase->State() == PurchaseState::Succeeded ? purchase : granted);
    // Without a product there is no ID to match, so the failure is put down to the request that is
    // waiting, if there is one.
    if (!purchase->Product()) {
        if (request && request->errand->IsWaiting()) Fail(request->itemID);
        return;
    }
    if (purchase->FailureReason() == PurchaseFailureReason::AlreadyOwned) return OnAlreadyOwned(purchase);
    if (purchase->State() == PurchaseState::Succeeded) return GiveBack(purchase);
    // A listed token means the goods were given earlier, so a late failure of that purchase is not
    // reported.
    if (!checkout.data.HasToken(purchase->Token())) Fail(purchase->Product()->Id());
}

// It may be paid and not delivered, delivered and not consumed, or not paid yet. A restore shows which.
void RealMoneyPurchases::OnAlreadyOwned(const Purchase& claim) {
    if (AwaitsPlatformFor(claim->Product()->Id())) {
        // The claim is stored and the deadline renewed before the restore starts, so the restore
        // gets the full patience and its end finds the claim.
        request->alreadyOwned = claim;
        request->errand->AwaitPlatform();
    }
    checkout.platform->RestorePurchases();
}

void RealMoneyPurchases::OnRestoreEnded(bool succeeded) {
    if (!request || !request->alreadyOwned || !request->errand->IsWaiting()) return;
    // If a consumable is still waiting here, the restore has brought no delivery for it. A lasting
    // item can be granted from the claim itself.
    if (!succeeded || checkout.store.IsItemConsumable(request->itemID)) return Fail(request->itemID);
    GiveBack(std::exchange(request->alreadyOwned, nullptr));
}

void RealMoneyPurchases::GiveBack(const Purchase& purchase) {
    std::string itemID = purchase->Product()->Id();
    // Ownership cannot show whether a consumable was delivered before, so granting it here could
    // give it twice.
    if (checkout.store.IsItemConsumable(itemID)) return;
    if (checkout.store.IsItemPurchased(itemID)) {
        if (AwaitsPlatformFor(itemID)) Succeed(purchase);
        return;
    }
    deliveries->GiveBack(purchase, {this, [=, this](bool isGiven) {
                                        if (isGiven) return Succeed(purchase);
                                        if (AwaitsPlatformFor(itemID)) Fail(itemID);
                                    }});
}

void RealMoneyPurchases::Succeed(const Purchase& purchase) {
    std::string itemID = purchase->Product()->Id();
    // Read before StopWaiting below, after which the request would no longer match.
    bool isRequested = AwaitsPlatformFor(itemID);
    auto tell = [=, this](bool) {
        Log::InfoFormat("Item Purchase Success '{0}'", itemID);
        // Stop may have answered the request while the popup was up. The request is cleared before
        // the events, so a listener can start the next purchase.
        if (isRequested && request) AnswerRequest(true);
        checkout.store.InAppItemPurchaseSuccess.Raise(itemID, purchase);
        checkout.store.ItemPurchaseSuccess.Raise(itemID);
    };
    if (isRequested) {
        // From here until the popup is answered, Stop reports true on the strength of this flag.
        request->isGranted = true;
        request->errand->StopWaiting();
        request->errand->HideActivity();
    }
    if (!isRequested && !showPurchasePopups) return tell(true);
    checkout.popups.PurchaseSuccessPopup.ShowPopup(itemID, {this, tell});
}

void RealMoneyPurchases::Fail(const std::string& failedID) {
    std::string itemID = failedID; // which may be the request's own
    bool isKnown = LogFailure(checkout.catalogue, itemID);
    if (AwaitsPlatformFor(itemID)) return FailRequest(checkout.popups.PurchaseFailPopup);
    if (isKnown) checkout.store.ItemPurchaseFail.Raise(request ? itemID : "");
}

void RealMoneyPurchases::FailRequest(const UI::StorePopup& popup) {
    std::string itemID = request->itemID;
    // With the deadline gone, neither Update nor a late platform outcome can fail the request
    // again while the popup is up. The request itself stays, so another Buy is turned away until
    // then.
    request->errand->StopWaiting();
    request->errand->HideActivity();
    popup.ShowPopup(itemID, {request->errand.Get(), [this, itemID](bool) {
                                 AnswerRequest(false);
                                 checkout.store.ItemPurchaseFail.Raise(itemID);
                             }});
}

void RealMoneyPurchases::AnswerRequest(bool succeeded) {
    // Needs a request to be present. It is moved out before the callback runs, so the callback may
    // call Buy again.
    Request ended = *std::exchange(request, std::nullopt);
    TellBuyer(ended.callback, ended.itemID, succeeded);
}

} // namespace OlvexStore
