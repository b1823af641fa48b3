/*
 * Leads a requested restore through item readiness to the platform and answers its callers after a
 * closing popup. The errand marks a restore in progress, and its deadline tells a result meant for
 * it from one that others caused.
 */
#include "framework/store/checkout/Restores.h"

#include "framework/core/logging/Log.h"

namespace OlvexStore {

using namespace engine;
using Nembrio::Log;

void Restores::Start() {
    if (!checkout.platform) return;
    subscriptions.push_back(checkout.platform->RestorePurchasesSucceeded.Add([this] { OnResult(true); }));
    subscriptions.push_back(checkout.platform->RestorePurchasesFailed.Add([this] { OnResult(false); }));
}

void Restores::Stop() {
    subscriptions.clear();
    if (!errand) return;
    errand->HideActivity();
    // Callers get false and RestoreFail is raised, with no popup to wait for.
    Finish(false);
}

void Restores::Update() {
    if (errand && errand->IsOverdue()) OnResult(false);
}

void Restores::Restore(Callback callback) {
    Log::Info("Restore Items");
    callbacks.Add(std::move(callback));
    if (errand) return;
    // The local reference keeps the errand alive if prepare runs inside ShowActivity and ends the
    // restore there.
    Ref<Errand> started = errand = Make<Errand>();
    auto prepare = [this] {
        items.WhenReady({errand.Get(), [this](bool areReady) { OnItemsReady(areReady); }});
    };
    if (!checkout.catalogue.EnterActivityDuringItemRestore()) return prepare();
    started->ShowActivity(prepare);
}

void Restores::OnItemsReady(bool areReady) {
    if (!areReady) return End(checkout.popups.StoreNotReadyPopup, false);
    if (!checkout.platform) {
        Log::Error(
            "Store Service is unable to restore InApps because In-App Purchases Service is not installed.");
        return End(checkout.popups.RestoreFailPopup, false);
    }
    isRestoring = true;
    // Must precede the platform call: a result that arrives while the errand is not waiting is
    // merely passed on as an event, and the callers would go unanswered.
    errand->AwaitPlatform();
    checkout.store.RestoreStarted.Raise();
    checkout.platform->RestorePurchases();
}

void Restores::OnResult(bool succeeded) {
    Log::Info(succeeded ? "InAppPurchasesRestoreSuccess" : "InAppPurchasesRestoreFail");
    if (errand && errand->IsWaiting())
        return End(succeeded ? checkout.popups.RestoreSuccessPopup : checkout.popups.RestoreFailPopup,
                   succeeded);
    (succeeded ? checkout.store.RestoreSuccess : checkout.store.RestoreFail).Raise();
}

void Restores::End(const UI::StorePopup& popup, bool succeeded) {
    // Finish drops the member, possibly within ShowPopup, so this reference keeps the errand alive
    // until the call returns.
    Ref<Errand> ending = errand;
    ending->StopWaiting();
    ending->HideActivity();
    popup.ShowPopup("", {ending.Get(), [this, succeeded](bool) { Finish(succeeded); }});
}

void Restores::Finish(bool succeeded) {
    // Cleared before the callbacks, so one that calls Restore begins a new restore instead of
    // joining this one.
    errand = nullptr;
    isRestoring = false;
    callbacks.Run(succeeded);
    (succeeded ? checkout.store.RestoreSuccess : checkout.store.RestoreFail).Raise();
}

} // namespace OlvexStore
