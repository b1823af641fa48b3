#pragma once

#include "framework/store/platform/AndroidRecords.h"
#include "framework/store/platform/GooglePlayStoreConfigNode.h"
#include "framework/store/purchases/InAppPurchasesService.h"

namespace Nembrio::InAppPurchases {

class AndroidInAppPurchasesNativeProxy;

// Turns the requests of the service into those of `engine::Billing`, whose answers come through the proxy.
class AndroidInAppPurchasesService : public InAppPurchasesService {
    DESCRIBED(AndroidInAppPurchasesService)

public:
    void RestorePurchases() override;
    void Purchase(const std::string& productId) override;

    // Without a product when none has the record's id.
    engine::Ref<AndroidPurchase> CreateAndroidPurchase(const engine::StorePurchase& record) const;

protected:
    void Initialize(std::function<void(bool)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;

    virtual engine::Ref<AndroidInAppPurchasesConfigNode> AndroidConfigNode() const = 0;
    virtual engine::Ref<AndroidInAppPurchasesNativeProxy> CreateNativeProxy() = 0;
    virtual engine::Ref<AndroidPurchase> CreateEmptyPurchase() const = 0;

    engine::Ref<InAppPurchasesConfigNode> ConfigNode() const override { return AndroidConfigNode(); }
    bool ShouldAutomaticallyRestorePurchases() const override;
    void QueryInventory() override;
    void SendConsume(const InAppPurchases::Purchase& purchase) override;

private:
    PurchaseRef FindSubscriptionToReplace(const std::string& productId) const;

    engine::Ref<AndroidInAppPurchasesNativeProxy> nativeProxy; // while the service runs
};

} // namespace Nembrio::InAppPurchases
