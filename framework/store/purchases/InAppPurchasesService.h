#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/store/purchases/IInAppPurchasesService.h"
#include "framework/store/purchases/InAppPurchasesConfigNode.h"
#include "framework/store/purchases/Purchase.h"

#include <unordered_set>

namespace Nembrio::InAppPurchases {

// The part of buying for real money that no platform changes. A paid purchase goes to the receiver; when that
// has saved its goods the purchase is finished at the platform, and then its outcome is told.
class InAppPurchasesService : public AsyncCoreService, public IInAppPurchasesService {
    DESCRIBED(InAppPurchasesService)

public:
    using PurchaseRef = engine::Ref<InAppPurchases::Purchase>;

    static constexpr const char* SubscriptionStorageKey = "SAVED_SUBS";
    static constexpr const char* SubscriptionStorageTemplate = "SAVED_SUB_{0}";

    bool ProductsInitialized() const override { return productsInitialized; }
    const ProductMap& Products() const override { return productCache; }
    const PurchaseMap& Purchases() const override { return purchaseCache; }
    engine::Ref<IProduct> GetProduct(std::string_view productId) const override;
    engine::Ref<IPurchase> GetPurchase(std::string_view purchaseToken) const override;
    void SetReceiver(engine::Handle<IPurchaseReceiver> newReceiver) override { receiver = newReceiver; }
    void InitializeProducts() override;
    void RestorePurchases() override;
    void Purchase(const std::string& productId) override;

    // Both leave alone what has not been delivered.
    void Consume(const std::string& productId); // its newest purchase
    void ConsumeAll();
    void SaveSubscriptions();
    void ForgetPrices(); // until the platform tells its inventory again

    ProductEvent WillConsume;
    PurchaseEvent ConsumeSucceeded;
    ProductEvent ConsumeFailed;

    // For the platform's layer.
    engine::Ref<Product> FindByStoreId(std::string_view storeProductId) const; // the first that has it
    std::string GetProductId(std::string_view storeProductId) const;
    void Remember(const PurchaseRef& purchase);
    PurchaseRef FindOrMakePurchase(const std::string& storeProductId, const std::string& token);

    // What that layer reports.
    void OnQueryInventorySucceeded();
    void OnQueryInventoryFailed();
    void OnRestorePurchasesStarted();
    void OnRestorePurchasesSucceeded(std::vector<std::string> tokens); // all that the platform has named
    void OnRestorePurchasesFailed();
    void OnPurchaseUpdated(const PurchaseRef& purchase);
    void OnConsumeSucceeded(const PurchaseRef& purchase);
    void OnConsumeFailed(const std::string& productId);
    void OnSubscriptionStarted(const PurchaseRef& purchase);
    void OnSubscriptionEnded(const std::string& productId);
    void OnSubscriptionRenewed(const PurchaseRef& purchase);

protected:
    void Deinitialize(std::function<void()> onDone) override;

    virtual engine::Ref<InAppPurchasesConfigNode> ConfigNode() const = 0;
    virtual bool ShouldAutomaticallyRestorePurchases() const = 0;
    virtual engine::Ref<Product> CreateProduct(const ProductDefinition& definition) const = 0;
    virtual PurchaseRef CreatePurchase(const std::string& productId, const std::string& token) const = 0;
    virtual PurchaseRef CreateFailedPurchase(const std::string& productId,
                                             PurchaseFailureReason reason) const = 0;
    virtual void QueryInventory() = 0;
    virtual void SendConsume(const InAppPurchases::Purchase& purchase) = 0;

    // Whether the platform waits to hear that a paid purchase has arrived, and how it is told so.
    virtual bool IsUnfinished(const InAppPurchases::Purchase& purchase) const;
    virtual void Finish(const InAppPurchases::Purchase& purchase);
    // The platform's answer to that. A failure names only its product.
    void ReportFinished(const PurchaseRef& outcome);

    void LogStep(std::string_view step) const;
    // The newest purchase that passes; of two with one date the one that was known first.
    PurchaseRef FindNewest(const std::function<bool(const InAppPurchases::Purchase&)>& passes) const;

    engine::OrderedMap<std::string, std::vector<std::string>> subscriptionCache; // the group of each product

private:
    // A paid purchase between its report and its outcome.
    struct Delivery {
        PurchaseRef purchase;
        double startTime = 0; // s, unscaled
    };

    void LoadSubscriptions();
    void LoadSubscription(const IProduct& product);
    void Deliver(const PurchaseRef& purchase);
    void OnReceived(const PurchaseRef& purchase, bool isSaved);
    bool IsConsumable(const InAppPurchases::Purchase& purchase) const;
    void EndRestores();

    bool productsInitialized = false;
    ProductMap productCache;
    PurchaseMap purchaseCache;
    engine::Handle<IPurchaseReceiver> receiver;
    std::vector<Delivery> deliveries;
    std::unordered_set<std::string> deliveredTokens;
    int endingRestores = 0; // they wait for the deliveries
};

} // namespace Nembrio::InAppPurchases
