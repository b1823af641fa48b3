#pragma once

#include "engine/device/Billing.h"
#include "framework/store/purchases/Purchase.h"

// Products and purchases that are filled from the records of `engine::Billing`.
namespace Nembrio::InAppPurchases {

class AndroidProduct : public Product {
    DESCRIBED(AndroidProduct)

public:
    using Product::Product;
    using Product::Update;

    void Update(const engine::StoreProduct& record); // fills gaps only: a price that is known stays
};

class AndroidPurchase : public Purchase, public IAndroidPurchase {
    DESCRIBED(AndroidPurchase)

public:
    using Purchase::Purchase;

    const std::string& OriginalJson() const override { return originalJson; }
    const std::string& Signature() const override { return signature; }
    const std::string& OrderId() const override { return orderId; }

    virtual void Read(const engine::StorePurchase& record); // all but the product
    void Update(const Purchase& other) override;
    std::string Dump() const override;

protected:
    virtual PurchaseState ResolvePurchaseState(int recordState) const = 0;

private:
    std::string originalJson;
    std::string signature;
    std::string orderId;
};

} // namespace Nembrio::InAppPurchases
