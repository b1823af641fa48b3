#pragma once

#include "framework/store/platform/AndroidInAppPurchasesService.h"

namespace Nembrio::InAppPurchases {

// The purchases service that the game runs. Its store wants to hear of lasting purchases too: they are
// acknowledged where others are consumed.
class GoogleInAppPurchasesService : public AndroidInAppPurchasesService {
    DESCRIBED(GoogleInAppPurchasesService)

public:
    bool TestMode() const override { return false; }

    void OnAcknowledgeSucceeded(const PurchaseRef& purchase);
    void OnAcknowledgeFailed(const std::string& storeId);

protected:
    engine::Ref<AndroidInAppPurchasesConfigNode> AndroidConfigNode() const override;
    engine::Ref<AndroidInAppPurchasesNativeProxy> CreateNativeProxy() override;
    engine::Ref<Product> CreateProduct(const ProductDefinition& definition) const override;
    engine::Ref<AndroidPurchase> CreateEmptyPurchase() const override;
    PurchaseRef CreatePurchase(const std::string& productId, const std::string& token) const override;
    PurchaseRef CreateFailedPurchase(const std::string& productId,
                                     PurchaseFailureReason reason) const override;
    bool IsUnfinished(const InAppPurchases::Purchase& purchase) const override;
    void Finish(const InAppPurchases::Purchase& purchase) override;
};

} // namespace Nembrio::InAppPurchases
