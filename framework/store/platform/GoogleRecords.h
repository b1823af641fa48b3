/*
 * Adapts the Android records to one store by overriding how raw store values become shared enums.
 * The product override turns type text into a ProductType, the purchase override turns a state
 * number into a PurchaseState. A failed purchase can be built from a reason and response code or
 * from a store record, and keeps the store's code and texts beside the shared reason.
 */
#pragma once

#include "framework/store/platform/AndroidRecords.h"

// What the records of this one store mean.
namespace Nembrio::InAppPurchases {

class GoogleProduct : public AndroidProduct {
    DESCRIBED(GoogleProduct)

public:
    static constexpr const char* ProductTypeIap = "IAP";
    static constexpr const char* ProductTypeSubscription = "SUBSCRIPTION";

    using AndroidProduct::AndroidProduct;

protected:
    ProductType ResolveProductType(std::string_view text) const override;
};

class GooglePurchase : public AndroidPurchase {
    DESCRIBED(GooglePurchase)

public:
    using AndroidPurchase::AndroidPurchase;

    void Read(const engine::StorePurchase& record) override;
    void Update(const Purchase& other) override;
    std::string Dump() const override;

    bool acknowledged = false; // as the store last reported it

protected:
    PurchaseState ResolvePurchaseState(int recordState) const override;
};

class GoogleFailedPurchase : public FailedPurchase, public IGooglePlayStoreFailedPurchase {
    DESCRIBED(GoogleFailedPurchase)

public:
    // Shares billingResponseCode with the store's own codes, so it must stay a number that the
    // store does not use.
    static constexpr int AcknowledgeFailedCode = -1000; // our own; the store has none for it

    GoogleFailedPurchase(const IInAppPurchasesService& service, std::string_view productId,
                         PurchaseFailureReason reason, int billingResponseCode = 0);
    GoogleFailedPurchase(const IInAppPurchasesService& service, std::string_view productId,
                         const engine::StorePurchase& record);

    // Static, so a bare response code can be turned into a reason before any record exists.
    static PurchaseFailureReason ResolvePurchaseFailureReason(int billingResponseCode);

    int BillingResponseCode() const override { return billingResponseCode; }
    const std::string& BillingResponse() const override { return billingResponse; }
    const std::string& DebugMessage() const override { return debugMessage; }

private:
    int billingResponseCode = 0;
    std::string billingResponse;
    std::string debugMessage;
};

} // namespace Nembrio::InAppPurchases
