#pragma once

#include "framework/store/checkout/Deliveries.h"
#include "framework/store/checkout/InappItems.h"

namespace OlvexStore {

// Leads one request for an in-app item from the question to its answer, and tells the outcome of every
// purchase, whoever began it. The goods are given by `Deliveries`, before any of this is told.
class RealMoneyPurchases : public engine::Described {
    DESCRIBED(RealMoneyPurchases)

public:
    using Callback = Nembrio::Store::IStoreService::PurchaseCallback;
    using Purchase = Deliveries::Purchase;

    RealMoneyPurchases(Checkout& checkout, InappItems& items)
        : checkout(checkout), items(items), deliveries(engine::Make<Deliveries>(checkout)) {}

    void Start();
    void Stop();
    void Update();
    void OnSaveLoaded() { deliveries->RetryRefused(); }

    bool IsPurchasing() const { return request && request->hasReachedQuery; }
    void Buy(const std::string& itemID, Callback callback);
    // Fails a request that never began; one that is under way goes on.
    void Refuse(const std::string& itemID, Callback callback = {});

private:
    struct Request {
        std::string itemID;
        Callback callback;
        engine::Ref<Errand> errand = engine::Make<Errand>();
        bool hasReachedQuery = false;
        bool isGranted = false;
        Purchase alreadyOwned = nullptr; // the platform's claim, while a restore looks into it
    };

    // A step of the request that falls away with it.
    engine::Delegate<void(bool)> Step(void (RealMoneyPurchases::*step)(bool));
    void OnItemsReady(bool areReady);
    void Query();
    void HandOver(bool isWanted);
    void AskPlatform(bool canSave);
    bool AwaitsPlatformFor(const std::string& itemID) const;

    void OnPurchaseUpdated(const Purchase& purchase);
    void OnAlreadyOwned(const Purchase& claim);
    void OnRestoreEnded(bool succeeded);
    void GiveBack(const Purchase& purchase);
    void Succeed(const Purchase& purchase);
    void Fail(const std::string& itemID);
    void FailRequest(const UI::StorePopup& popup);
    void AnswerRequest(bool succeeded);

    Checkout& checkout;
    InappItems& items;
    engine::Ref<Deliveries> deliveries;
    std::optional<Request> request;
    bool showPurchasePopups = false; // for outcomes that nobody waits for: from a request to the next restore
    std::vector<engine::Subscription> subscriptions;
};

} // namespace OlvexStore
