/*
 * Sends the service's requests to `engine::Billing`, whose answers arrive later at the proxy that
 * Initialize installs. Requests come in with the game's product ids and go out with the store's
 * ids, so each product is looked up first. Buying a subscription also searches its group for an
 * active one, which the new one then replaces.
 */
#include "framework/store/platform/AndroidInAppPurchasesService.h"

#include "engine/device/Device.h"
#include "framework/store/platform/AndroidInAppPurchasesNativeProxy.h"
#include "framework/store/purchases/PurchaseTexts.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(AndroidInAppPurchasesService) {
    c.Base<InAppPurchasesService>();
}

// The platform's answer is not awaited: the game starts without it.
void AndroidInAppPurchasesService::Initialize(std::function<void(bool)> onFinished) {
    LogStep("Initialize");
    nativeProxy = CreateNativeProxy();
    // The listener is set before Billing starts, so that no early answer is lost.
    Device::Get<Billing>().SetListener(nativeProxy);
    Device::Get<Billing>().Initialize();
    onFinished(true);
}

void AndroidInAppPurchasesService::Deinitialize(std::function<void()> onDone) {
    // Billing is shut down first, while the proxy that listens to it still exists; only then is
    // the proxy released.
    Device::Get<Billing>().Destroy();
    nativeProxy = nullptr;
    InAppPurchasesService::Deinitialize(std::move(onDone));
}

bool AndroidInAppPurchasesService::ShouldAutomaticallyRestorePurchases() const {
    return AndroidConfigNode()->enableAutomaticPurchaseRestoration;
}

Ref<AndroidPurchase> AndroidInAppPurchasesService::CreateAndroidPurchase(const StorePurchase& record) const {
    Ref<AndroidPurchase> purchase = CreateEmptyPurchase();
    purchase->Read(record);
    // Read cannot do this, since it sees the record but not the service's products. The proxy
    // drops a purchase that ends up without one.
    purchase->product = FindByStoreId(record.productId);
    return purchase;
}

void AndroidInAppPurchasesService::QueryInventory() {
    std::vector<std::string> oneTimeIds, subscriptionIds;
    for (const auto& [id, product] : Products()) {
        // A product without a type fits neither list and is not queried. One consumable, two
        // subscriptions and one untyped product give lists of one and two ids.
        if (product->Type() == ProductType::None) continue;
        (product->Type() == ProductType::Subscription ? subscriptionIds : oneTimeIds)
            .push_back(product->StoreId());
    }
    Device::Get<Billing>().QueryInventory(std::move(oneTimeIds), std::move(subscriptionIds));
}

void AndroidInAppPurchasesService::RestorePurchases() {
    InAppPurchasesService::RestorePurchases();
    Device::Get<Billing>().QueryPurchases();
}

void AndroidInAppPurchasesService::Purchase(const std::string& productId) {
    InAppPurchasesService::Purchase(productId);
    Ref<IProduct> product = GetProduct(productId);
    if (!product) {
        Log::ErrorFormat("{0}::Purchase Product not initialized: {1}", BareName(*this), productId);
        // The store is not asked about an unknown product, yet whoever waits for PurchaseUpdated
        // still gets an answer, in the form of a failed purchase.
        return PurchaseUpdated.Raise(
            CreateFailedPurchase(productId, PurchaseFailureReason::ProductNotConfigured));
    }
    // The old subscription's store id and token go along, so that the platform can tell which one
    // is being replaced.
    if (PurchaseRef old = FindSubscriptionToReplace(productId))
        return Device::Get<Billing>().Purchase(product->StoreId(), old->product->StoreId(), old->token);
    Device::Get<Billing>().Purchase(product->StoreId());
}

// Goes through the group in its own order and takes the first member with an active purchase: in a
// group A, B, C where B and C are active, B is returned. Null means a plain purchase, either
// because the product has no group or because nothing in it is active.
Ref<Purchase> AndroidInAppPurchasesService::FindSubscriptionToReplace(const std::string& productId) const {
    const std::vector<std::string>* group = subscriptionCache.Find(productId);
    if (!group) return nullptr;
    for (const std::string& member : *group) {
        PurchaseRef active = FindNewest([&](const InAppPurchases::Purchase& purchase) {
            // The info is tested before it is asked, so a subscription without it does not count
            // as active.
            return purchase.Is(ProductType::Subscription) && purchase.ProductId() == member &&
                   purchase.subscriptionInfo && purchase.subscriptionInfo->Active();
        });
        if (active) return active;
    }
    return nullptr;
}

// The purchase must have its product, whose store id is sent with the token.
void AndroidInAppPurchasesService::SendConsume(const InAppPurchases::Purchase& purchase) {
    Device::Get<Billing>().Consume(purchase.product->StoreId(), purchase.token);
}

} // namespace Nembrio::InAppPurchases
