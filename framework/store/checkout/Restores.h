#pragma once

#include "framework/store/checkout/InappItems.h"

namespace OlvexStore {

// A restore that somebody has asked for, with its busy window and popups. Of other restores only the event is
// passed on. What a restore finds is granted like any purchase.
class Restores {
public:
    using Callback = Nembrio::Store::IStoreService::Callback;

    Restores(Checkout& checkout, InappItems& items) : checkout(checkout), items(items) {}

    void Start();
    void Stop();
    void Update();

    bool IsRestoring() const { return isRestoring; }
    void Restore(Callback callback); // joins one that is under way

private:
    void OnItemsReady(bool areReady);
    void OnResult(bool succeeded);
    void End(const UI::StorePopup& popup, bool succeeded);
    void Finish(bool succeeded);

    Checkout& checkout;
    InappItems& items;
    engine::Ref<Errand> errand;
    bool isRestoring = false; // from the question to the platform until its popup is answered
    Nembrio::Callbacks<bool> callbacks;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace OlvexStore
