/*
 * Supplies the Android service with this store's settings, proxy and record types, and adds
 * acknowledgement as a second way to finish a purchase. IsUnfinished tells whether a purchase
 * still needs finishing, and Finish then sends a consumption or an acknowledgement. The answer to
 * an acknowledgement returns through the proxy, and success and failure both end in
 * ReportFinished.
 */
#include "framework/store/platform/GoogleInAppPurchasesService.h"

#include "engine/device/Device.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/store/platform/GoogleInAppPurchasesNativeProxy.h"
#include "framework/store/platform/GoogleRecords.h"
#include "framework/store/purchases/PurchaseTexts.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(GoogleInAppPurchasesService) {
    c.Base<AndroidInAppPurchasesService>().With(RequiredServices{ClassOf<Orvane::ITarselHostService>()});
}

Ref<AndroidInAppPurchasesConfigNode> GoogleInAppPurchasesService::AndroidConfigNode() const {
    using Node = GooglePlayStoreConfigNode;
    return Core::Config()->GetDeserializedPropertyTree<Node>(Node::ConfigKey);
}

Ref<AndroidInAppPurchasesNativeProxy> GoogleInAppPurchasesService::CreateNativeProxy() {
    return Make<GoogleInAppPurchasesNativeProxy>(this);
}

Ref<Product> GoogleInAppPurchasesService::CreateProduct(const ProductDefinition& definition) const {
    return Make<GoogleProduct>(definition.productId, definition.storeProductId, definition.productType);
}

// Left blank because CreateAndroidPurchase fills it from a store record; CreatePurchase is for
// when only the ids and the token are known.
Ref<AndroidPurchase> GoogleInAppPurchasesService::CreateEmptyPurchase() const {
    return Make<GooglePurchase>();
}

Ref<Purchase> GoogleInAppPurchasesService::CreatePurchase(const std::string& productId,
                                                          const std::string& token) const {
    return Make<GooglePurchase>(*this, productId, token);
}

Ref<Purchase> GoogleInAppPurchasesService::CreateFailedPurchase(const std::string& productId,
                                                                PurchaseFailureReason reason) const {
    return Make<GoogleFailedPurchase>(*this, productId, reason);
}

// Adds a condition to the base's: a purchase that the base takes for finished is still unfinished
// while it is not acknowledged. One that is no GooglePurchase is judged by the base alone.
bool GoogleInAppPurchasesService::IsUnfinished(const InAppPurchases::Purchase& purchase) const {
    const auto* google = dynamic_cast<const GooglePurchase*>(&purchase);
    return AndroidInAppPurchasesService::IsUnfinished(purchase) || (google && !google->acknowledged);
}

void GoogleInAppPurchasesService::Finish(const InAppPurchases::Purchase& purchase) {
    // Consumables take the base's path. Other purchases last, so they are acknowledged instead of
    // being used up.
    if (purchase.Is(ProductType::Consumable)) return AndroidInAppPurchasesService::Finish(purchase);
    Log::InfoFormat("{0}::OnPurchaseSucceeded productId: {1}", BareName(*this), purchase.ProductId());
    // Only sends the request; the result is reported when the proxy hears the answer.
    Device::Get<Billing>().Acknowledge(purchase.product->StoreId(), purchase.token);
}

void GoogleInAppPurchasesService::OnAcknowledgeSucceeded(const PurchaseRef& purchase) {
    LogStep("OnAcknowledgeSucceeded");
    ReportFinished(purchase);
}

void GoogleInAppPurchasesService::OnAcknowledgeFailed(const std::string& storeId) {
    LogStep("OnAcknowledgeFailed");
    // The answer names just the store's id, so a failed purchase is made to carry the result. Its
    // reason stays None, and the code is what marks it as a failed acknowledgement.
    ReportFinished(Make<GoogleFailedPurchase>(*this, GetProductId(storeId), PurchaseFailureReason::None,
                                              GoogleFailedPurchase::AcknowledgeFailedCode));
}

} // namespace Nembrio::InAppPurchases
