/*
 * Declares the proxy that GoogleInAppPurchasesService creates for itself; its acknowledgement
 * handlers rely on that service type.
 */
#pragma once

#include "framework/store/platform/AndroidInAppPurchasesNativeProxy.h"

namespace Nembrio::InAppPurchases {

// Also hears this store's failures and the answers to acknowledgements.
class GoogleInAppPurchasesNativeProxy : public AndroidInAppPurchasesNativeProxy {
    DESCRIBED(GoogleInAppPurchasesNativeProxy)

public:
    using AndroidInAppPurchasesNativeProxy::AndroidInAppPurchasesNativeProxy;

    // Handles failures itself and leaves all other states to the base.
    void PurchaseUpdated(const engine::StorePurchase& record) override;
    void AcknowledgeSucceeded(const std::string& storeId, const std::string& token) override;
    void AcknowledgeFailed(const std::string& storeId, const std::string& error) override;
};

} // namespace Nembrio::InAppPurchases
