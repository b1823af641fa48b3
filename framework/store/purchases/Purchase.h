#pragma once

#include "framework/store/purchases/Product.h"
#include "framework/store/purchases/SubscriptionInfo.h"

namespace Nembrio::InAppPurchases {

class IInAppPurchasesService;

// What is known of one payment.
class Purchase : public engine::Described, public virtual IPurchase {
    DESCRIBED(Purchase)

public:
    static constexpr const char* KeyPurchaseToken = "pt";
    static constexpr const char* KeySubscriptionInfo = "si";

    Purchase() = default;
    // A paid one.
    Purchase(const IInAppPurchasesService& service, std::string_view productId, std::string token = "");

    PurchaseState State() const override { return state; }
    engine::Ref<IProduct> Product() const override { return product; }
    const std::string& Token() const override { return token; }
    engine::DateTime Date() const override { return date; }
    bool Restored() const override { return restored; }
    const std::string& BaseCost() const override { return baseCost; }
    bool Sandboxed() const override { return sandboxed; }
    engine::Ref<ISubscriptionInfo> SubscriptionInfo() const override { return subscriptionInfo; }
    bool Consumed() const override { return consumed; }
    PurchaseFailureReason FailureReason() const override { return failureReason; }

    std::string ProductId() const { return product ? product->Id() : ""; }
    bool Is(ProductType type) const { return product && product->Type() == type; }

    virtual void Update(const Purchase& other); // with a newer report of it
    virtual std::string Dump() const;

    // Only subscriptions are saved: "pt:TOKEN|si:ed:TICKS".
    std::string GetSaveData() const;
    void ReadSaveData(std::string_view text);

    PurchaseState state = PurchaseState::Unspecified;
    engine::Ref<InAppPurchases::Product> product; // the service's own
    std::string token;
    engine::DateTime date;
    bool restored = false;
    std::string baseCost;
    bool sandboxed = false;
    engine::Ref<InAppPurchases::SubscriptionInfo> subscriptionInfo;
    bool consumed = false;
    PurchaseFailureReason failureReason = PurchaseFailureReason::None;
    bool cached = false; // it stands in the list of saved subscriptions
};

// An attempt that came to nothing. It has a token where a paid purchase could not be finished.
class FailedPurchase : public Purchase {
    DESCRIBED(FailedPurchase)

public:
    FailedPurchase(const IInAppPurchasesService& service, std::string_view productId,
                   PurchaseFailureReason reason);
};

// An order whose money has not come yet.
class PendingPurchase : public Purchase {
    DESCRIBED(PendingPurchase)

public:
    PendingPurchase(const IInAppPurchasesService& service, std::string_view productId);
};

} // namespace Nembrio::InAppPurchases
