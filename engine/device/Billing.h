#pragma once

#include "engine/base/Handle.h"

#include <string>
#include <vector>

namespace engine {

// What the store sells.
struct StoreProduct {
    std::string productId;
    std::string price; // as text, with its currency
    double priceAmount = 0;
    std::string currencyCode;
    std::string originalJson;
    std::string type; // "IAP" or "SUBSCRIPTION"
};

// What became of a purchase.
struct StorePurchase {
    enum State { Failed = -1, Unspecified = 0, Purchased = 1, Pending = 2 };

    int state = Unspecified;
    std::string purchaseToken;
    bool restored = false;
    std::string originalJson;
    std::string signature; // of originalJson
    std::string orderId;
    std::string productId;
    std::int64_t purchaseTime = 0; // ms since 1970, UTC

    // Only of a failed one.
    int billingResponseCode = 0;
    std::string billingResponse;
    std::string debugMessage;
};

// Hears the answers of the store, on the main thread.
class BillingListener {
public:
    virtual ~BillingListener() = default;

    virtual void InitializeSucceeded() {}
    virtual void InitializeFailed(const std::string& /*error*/) {}
    virtual void QueryInventorySucceeded() {}
    virtual void QueryInventoryFailed(const std::string& /*error*/) {}
    virtual void QueryPurchasesStarted() {}
    virtual void QueryPurchasesSucceeded() {}
    virtual void QueryPurchasesFailed(const std::string& /*error*/) {}
    virtual void PurchaseUpdated(const StorePurchase& /*purchase*/) {}
    virtual void ConsumeSucceeded(const std::string& /*id*/, const std::string& /*token*/) {}
    virtual void ConsumeFailed(const std::string& /*id*/, const std::string& /*error*/) {}
    virtual void AcknowledgeSucceeded(const std::string& /*id*/, const std::string& /*token*/) {}
    virtual void AcknowledgeFailed(const std::string& /*id*/, const std::string& /*error*/) {}
};

// The store of the machine. Every operation answers later, through the listener.
class Billing {
public:
    virtual ~Billing() = default;
    static Billing& StandIn();

    virtual void SetListener(Handle<BillingListener> listener) = 0;
    virtual void Initialize() = 0;
    virtual void QueryInventory(std::vector<std::string> oneTimeIds,
                                std::vector<std::string> subscriptionIds) = 0;
    virtual std::vector<StoreProduct> Inventory() = 0;
    virtual void QueryPurchases() = 0;
    virtual std::vector<StorePurchase> Purchases() = 0; // those that were paid and not consumed
    virtual void Purchase(std::string id) = 0;
    // Changes a subscription for another one.
    virtual void Purchase(std::string newId, std::string oldId, std::string oldToken) = 0;
    virtual void Consume(std::string id, std::string token) = 0;
    virtual void Acknowledge(std::string id, std::string token) = 0;
    virtual void Destroy() = 0;
};

} // namespace engine
