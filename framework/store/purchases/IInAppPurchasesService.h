#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/services/ICoreService.h"
#include "framework/store/purchases/IPurchase.h"

namespace Nembrio::InAppPurchases {

constexpr double PlatformPatience = 30; // s of unscaled time after which silence counts as a failure

// Who hands out what was paid for. The platform is told that a purchase is done with only once its goods are
// on the disk; until then it reports the purchase at every restore.
class IPurchaseReceiver {
public:
    virtual ~IPurchaseReceiver() = default;

    // The same purchase may come any number of times. Answers once, whether its goods are saved.
    virtual void Receive(const engine::Ref<IPurchase>& purchase, engine::Delegate<void(bool)> onSaved) = 0;
    // A restore has found these tokens and no others.
    virtual void KeepOnly(const std::vector<std::string>& tokens) = 0;
};

// The way to the platform that takes real money: `Core::GetService<IInAppPurchasesService>()`. The game buys
// through `Core::Store()`, which drives this.
class IInAppPurchasesService : public virtual IAsyncCoreService {
public:
    using ProductMap = engine::OrderedMap<std::string, engine::Ref<IProduct>>;   // by product id
    using PurchaseMap = engine::OrderedMap<std::string, engine::Ref<IPurchase>>; // by token
    using ProductEvent = engine::Event<const std::string&>;
    using PurchaseEvent = engine::Event<const engine::Ref<IPurchase>&>;

    virtual bool ProductsInitialized() const = 0;
    virtual const ProductMap& Products() const = 0;
    virtual const PurchaseMap& Purchases() const = 0;
    virtual bool TestMode() const = 0;
    virtual engine::Ref<IProduct> GetProduct(std::string_view productId) const = 0;
    virtual engine::Ref<IPurchase> GetPurchase(std::string_view purchaseToken) const = 0;

    // Without a receiver, a paid purchase counts as delivered at once.
    virtual void SetReceiver(engine::Handle<IPurchaseReceiver> receiver) = 0;
    virtual void InitializeProducts() = 0;
    virtual void RestorePurchases() = 0;
    virtual void Purchase(const std::string& productId) = 0;

    engine::Event<> WillInitializeProducts;
    engine::Event<> ProductsInitializationSucceeded;
    engine::Event<> ProductsInitializationFailed;
    engine::Event<> WillRestorePurchases;
    engine::Event<> RestorePurchasesSucceeded; // after the outcome of each purchase that it found
    engine::Event<> RestorePurchasesFailed;
    ProductEvent WillPurchase;
    PurchaseEvent PurchaseUpdated; // every outcome, failures too
    PurchaseEvent SubscriptionStarted;
    ProductEvent SubscriptionEnded;
    PurchaseEvent SubscriptionRenewed;
};

} // namespace Nembrio::InAppPurchases
