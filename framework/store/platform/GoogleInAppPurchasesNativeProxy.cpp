/*
 * Adds to the Android proxy what this store reports beyond the common answers. Failed purchases
 * are taken out before the base handler sees them and become GoogleFailedPurchase objects, while
 * answers to acknowledgements go to the methods of the Google service.
 */
#include "framework/store/platform/GoogleInAppPurchasesNativeProxy.h"

#include "framework/store/platform/GoogleInAppPurchasesService.h"
#include "framework/store/platform/GoogleRecords.h"
#include "framework/store/purchases/PurchaseTexts.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(GoogleInAppPurchasesNativeProxy) {
    c.Base<AndroidInAppPurchasesNativeProxy>();
}

void GoogleInAppPurchasesNativeProxy::PurchaseUpdated(const StorePurchase& record) {
    // Everything but a failure takes the usual path, pending purchases included.
    if (record.state != StorePurchase::Failed)
        return AndroidInAppPurchasesNativeProxy::PurchaseUpdated(record);
    // Keeps the platform's response code and message for listeners. The failure is announced but
    // not remembered by the service.
    auto failure = Make<GoogleFailedPurchase>(*service, service->GetProductId(record.productId), record);
    Log::InfoFormat("{0}::OnPurchaseUpdated State: {1}", BareName(*this), failure->state);
    Log::InfoFormat("ProductId: {0} BillingResponse: {1} DebugMessage: {2}", failure->ProductId(),
                    record.billingResponse, record.debugMessage);
    service->OnPurchaseUpdated(failure);
}

void GoogleInAppPurchasesNativeProxy::AcknowledgeSucceeded(const std::string& storeId,
                                                           const std::string& token) {
    Log::InfoFormat("{0}::OnAcknowledgeSucceeded", BareName(*this));
    // The handle has the type of the Android service, which knows no acknowledgements, hence the
    // cast. This proxy therefore needs a GoogleInAppPurchasesService behind it.
    As<GoogleInAppPurchasesService>(service)->OnAcknowledgeSucceeded(
        service->FindOrMakePurchase(storeId, token));
}

void GoogleInAppPurchasesNativeProxy::AcknowledgeFailed(const std::string& storeId,
                                                        const std::string& error) {
    Log::ErrorFormat("{0}::OnAcknowledgeFailed ProductId: {1} Error: {2}", BareName(*this), storeId, error);
    As<GoogleInAppPurchasesService>(service)->OnAcknowledgeFailed(storeId);
}

} // namespace Nembrio::InAppPurchases
