/*
 * Passes the answers of `engine::Billing` on to the service, turning store records into the
 * service's own products and purchases on the way. Inventory records fill the products before the
 * service hears that the inventory has come. Purchases arrive either as the list of a query or
 * singly as updates, and CreateAndroidPurchase converts both before anything is announced. An
 * announcement may end the service, so the handlers that do more work after one keep the proxy
 * alive and test the handle again.
 */
#include "framework/store/platform/AndroidInAppPurchasesNativeProxy.h"

#include "engine/device/Device.h"
#include "framework/store/purchases/PurchaseTexts.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(AndroidInAppPurchasesNativeProxy) {}

void AndroidInAppPurchasesNativeProxy::InitializeSucceeded() {
    Log::InfoFormat("{0}::OnInitializeSucceeded", BareName(*this));
}

void AndroidInAppPurchasesNativeProxy::InitializeFailed(const std::string& error) {
    Log::ErrorFormat("{0}::OnInitializeFailed Error: {1}", BareName(*this), error);
}

void AndroidInAppPurchasesNativeProxy::QueryInventorySucceeded() {
    std::vector<StoreProduct> records = Device::Get<Billing>().Inventory();
    Log::InfoFormat("{0}::OnQueryInventorySucceeded received {1} entries", BareName(*this), records.size());
    // The products are filled before the service is told below, so its listeners find the prices
    // in place. A record that leads to no AndroidProduct is passed over.
    for (const StoreProduct& record : records)
        if (auto product = As<AndroidProduct>(service->FindByStoreId(record.productId)))
            product->Update(record);
    service->OnQueryInventorySucceeded();
}

void AndroidInAppPurchasesNativeProxy::QueryInventoryFailed(const std::string& error) {
    Log::ErrorFormat("{0}::OnQueryInventoryFailed Error: {1}", BareName(*this), error);
    service->OnQueryInventoryFailed();
}

void AndroidInAppPurchasesNativeProxy::QueryPurchasesStarted() {
    Log::InfoFormat("{0}::OnQueryPurchasesStarted", BareName(*this));
    service->OnRestorePurchasesStarted();
}

void AndroidInAppPurchasesNativeProxy::QueryPurchasesSucceeded() {
    Ref<Described> alive(this); // a listener may stop the services
    std::vector<StorePurchase> records = Device::Get<Billing>().Purchases();
    Log::InfoFormat("{0}::OnQueryPurchasesSucceeded Retrieved {1} purchases", BareName(*this),
                    records.size());
    std::vector<std::string> tokens;
    for (const StorePurchase& record : records) {
        // The token is noted before and apart from the restoring, so the list stays complete. Of
        // three records, one with an unknown product, three tokens are handed over though only two
        // purchases are announced.
        tokens.push_back(record.purchaseToken);
        // Tested for each record, because a listener to the one before may have ended the service.
        // The remaining records then only add their tokens.
        if (service) Restore(record);
    }
    if (service) service->OnRestorePurchasesSucceeded(std::move(tokens));
}

void AndroidInAppPurchasesNativeProxy::Restore(const StorePurchase& record) {
    Ref<AndroidPurchase> purchase = service->CreateAndroidPurchase(record);
    if (!purchase->product) return;
    // A token that is already known keeps its purchase object, which takes in the new values; only
    // a new token adds an object to the service.
    if (Ref<Purchase> known = As<Purchase>(service->GetPurchase(purchase->token)))
        known->Update(*purchase);
    else
        service->Remember(purchase);
    Log::InfoFormat("ProductId: {0,-30} PurchaseToken: {1} Restored: {2}", purchase->ProductId(),
                    Masked(purchase->token), purchase->restored);
    service->OnPurchaseUpdated(purchase);
    // The handle is tested again after the announcement. A purchase marked as restored is not
    // reported as a subscription that has just started.
    if (service && purchase->Is(ProductType::Subscription) && !purchase->restored)
        service->OnSubscriptionStarted(purchase);
}

void AndroidInAppPurchasesNativeProxy::QueryPurchasesFailed(const std::string& error) {
    Log::ErrorFormat("{0}::OnQueryPurchasesFailed Error: {1}", BareName(*this), error);
    service->OnRestorePurchasesFailed();
}

void AndroidInAppPurchasesNativeProxy::PurchaseUpdated(const StorePurchase& record) {
    // Deinitialize drops the service's reference to this proxy, which may happen inside the
    // announcement below; this one keeps the object until the method returns.
    Ref<Described> alive(this);
    Ref<AndroidPurchase> purchase = service->CreateAndroidPurchase(record);
    if (!purchase->product) return;
    Log::InfoFormat("{0}::OnPurchaseUpdated State: {1}", BareName(*this), purchase->state);
    // Comes before the announcement, so the service already holds the purchase when listeners hear
    // of it.
    service->Remember(purchase);
    Log::InfoFormat("ProductId: {0} PurchaseToken: {1} Restored: {2}", purchase->ProductId(),
                    Masked(purchase->token), purchase->restored);
    service->OnPurchaseUpdated(purchase);
    if (service && purchase->Is(ProductType::Subscription)) service->OnSubscriptionStarted(purchase);
}

void AndroidInAppPurchasesNativeProxy::ConsumeSucceeded(const std::string& storeId,
                                                        const std::string& token) {
    Log::InfoFormat("{0}::OnConsumeSucceeded", BareName(*this));
    // The answer carries only the store's id and the token, so the purchase is looked up, or made
    // when the service has none. It is marked as consumed before the service reports it.
    Ref<Purchase> purchase = service->FindOrMakePurchase(storeId, token);
    purchase->consumed = true;
    service->OnConsumeSucceeded(purchase);
}

void AndroidInAppPurchasesNativeProxy::ConsumeFailed(const std::string& storeId, const std::string& error) {
    Log::ErrorFormat("{0}::OnConsumeFailed ProductId: {1} Error: {2}", BareName(*this), storeId, error);
    service->OnConsumeFailed(service->GetProductId(storeId));
}

} // namespace Nembrio::InAppPurchases
