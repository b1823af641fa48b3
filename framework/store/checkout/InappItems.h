#pragma once

#include "framework/core/utilities/Callbacks.h"
#include "framework/store/checkout/Checkout.h"
#include "framework/store/checkout/Errand.h"

namespace OlvexStore {

// Gets the in-app items ready for sale by asking the platform for their products.
class InappItems {
public:
    using Callback = Nembrio::Store::IStoreService::Callback;

    explicit InappItems(Checkout& checkout) : checkout(checkout) {}

    void Start();
    void Stop();
    void Update();

    bool AreReady() const { return areReady && !query; }
    bool AreInitializing() const { return bool(query); }

    void Initialize(Callback callback = {}); // false at once while it is under way already
    void WhenReady(Callback callback);       // waits for that, or starts it if need be

private:
    void Finish(bool succeeded);

    Checkout& checkout;
    bool areReady = false;
    engine::Ref<Errand> query;
    Callback initItemsCallback;
    Nembrio::Callbacks<bool> waiting;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace OlvexStore
