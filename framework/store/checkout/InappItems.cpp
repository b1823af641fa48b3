/*
 * Runs one product query at a time and ends it in Finish, whether the platform answers, the
 * deadline passes or the service stops. Finish creates the bindings, settles readiness and then
 * tells the caller of Initialize, the store's listeners and those queued by WhenReady, in that
 * order.
 */
#include "framework/store/checkout/InappItems.h"

#include "engine/base/Guarded.h"
#include "framework/core/logging/Log.h"

namespace OlvexStore {

using namespace engine;
using Nembrio::Log;

void InappItems::Start() {
    if (!checkout.platform) return;
    subscriptions.push_back(checkout.platform->ProductsInitializationSucceeded.Add([this] { Finish(true); }));
    subscriptions.push_back(checkout.platform->ProductsInitializationFailed.Add([this] { Finish(false); }));
}

void InappItems::Stop() {
    subscriptions.clear();
    // Dropped before Finish, so those queued by WhenReady get no answer on a stop, while the
    // callback given to Initialize gets false.
    waiting.Clear();
    if (query) Finish(false);
}

void InappItems::Update() {
    if (query && query->IsOverdue()) Finish(false);
}

void InappItems::Initialize(Callback callback) {
    if (query) {
        if (callback) callback(false);
        return;
    }
    query = Make<Errand>();
    query->AwaitPlatform();
    initItemsCallback = std::move(callback);
    checkout.store.StoreInitializationStarted.Raise();
    auto isInapp = [](const Ref<StoreItem>& item) { return item->isInapp; };
    if (std::ranges::none_of(checkout.catalogue.GetAllItems(), isInapp)) return Finish(true);
    if (checkout.platform) return checkout.platform->InitializeProducts();
    Log::Error(
        "Store Service is unable to initialize InApps because In-App Purchasing Service is not installed.");
    Finish(false);
}

void InappItems::WhenReady(Callback callback) {
    if (AreReady()) return callback(true);
    // Queued before Initialize, which may finish within the call. If a query is under way,
    // Initialize changes nothing and the entry waits for that one.
    waiting.Add(std::move(callback));
    Initialize();
}

void InappItems::Finish(bool succeeded) {
    Log::Info(succeeded ? "InAppPurchasesInitItemsSuccess" : "InAppPurchasesInitItemsFail");
    if (succeeded) Guarded("the store's bindings", [&] { checkout.grants.CreateBindings(true); });
    // A failure that arrives with no query open leaves an earlier success standing.
    if (query || succeeded) areReady = succeeded;
    query = nullptr;
    if (Callback callback = std::exchange(initItemsCallback, nullptr))
        Guarded("a callback", [&] { callback(succeeded); });
    (succeeded ? checkout.store.StoreInitializationSuccess : checkout.store.StoreInitializationFail).Raise();
    waiting.Run(succeeded);
}

} // namespace OlvexStore
