/*
 * Runs the part of a real-money purchase that is the same on each platform. The platform's layer
 * reports an outcome to OnPurchaseUpdated; a paid but unfinished purchase becomes a delivery and
 * goes to the receiver. Once its goods are saved it is finished at the platform, whose answer
 * leads to ReportFinished, which removes the delivery and raises PurchaseUpdated. Pending
 * deliveries also hold back the success event of a restore. Subscriptions are kept in the
 * preferences and matched against productCache, so the products must be filled in before they are
 * loaded.
 */
#include "framework/store/purchases/InAppPurchasesService.h"

#include "engine/base/Clock.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "framework/store/purchases/PurchaseTexts.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(InAppPurchasesService) {
    c.Base<AsyncCoreService, IInAppPurchasesService>();
}

namespace {

// A store id "gold" is kept under the SHA-1 of "SAVED_SUB_gold".
std::string SubscriptionKey(const IProduct& product) {
    return Sha1(Format(InAppPurchasesService::SubscriptionStorageTemplate, product.StoreId()));
}

// The token proves the payment, so it is masked wherever the save data repeats it.
std::string LoggedSaveData(const Purchase& purchase) {
    std::string text = purchase.GetSaveData();
    return purchase.token.empty() ? text : Replace(text, purchase.token, Masked(purchase.token));
}

} // namespace

void InAppPurchasesService::LogStep(std::string_view step) const {
    Log::InfoFormat("{0}::{1}", BareName(*this), step);
}

// Restores that still wait for a delivery are dropped here without RestorePurchasesSucceeded.
void InAppPurchasesService::Deinitialize(std::function<void()> onDone) {
    LogStep("Deinitialize");
    productCache.Clear();
    purchaseCache.Clear();
    subscriptionCache.Clear();
    deliveries.clear();
    endingRestores = 0;
    productsInitialized = false;
    onDone();
}

// Products.

Ref<IProduct> InAppPurchasesService::GetProduct(std::string_view productId) const {
    const Ref<IProduct>* found = productCache.Find(productId);
    return found ? *found : nullptr;
}

Ref<Product> InAppPurchasesService::FindByStoreId(std::string_view storeProductId) const {
    for (const auto& [id, product] : productCache)
        if (product->StoreId() == storeProductId) return As<Product>(product);
    return nullptr;
}

// An unknown store id gives an empty text, which FindOrMakePurchase passes on to CreatePurchase.
std::string InAppPurchasesService::GetProductId(std::string_view storeProductId) const {
    Ref<Product> product = FindByStoreId(storeProductId);
    return product ? product->Id() : "";
}

void InAppPurchasesService::InitializeProducts() {
    LogStep("InitializeProducts");
    WillInitializeProducts.Raise();
    // After a success, a repeated call only raises the event again: no price is forgotten, no
    // query is sent and no automatic restore starts.
    if (productsInitialized && !productCache.Empty()) return ProductsInitializationSucceeded.Raise();

    // Must come first, because on a first start productCache is empty and both the group check and
    // LoadSubscriptions look there.
    ForgetPrices();
    Ref<InAppPurchasesConfigNode> config = ConfigNode();
    for (const auto& [productIds] : config->subscriptionGroups) {
        // Each product leads to its whole group, itself included: {a, b} is stored under a and
        // under b.
        for (const std::string& id : productIds)
            if (productCache.Contains(id)) subscriptionCache.Set(id, productIds);
        Log::Info(Join(productIds, ", "));
    }
    LoadSubscriptions();
    LogStep("QueryInventory");
    QueryInventory();
}

// Puts new records in place of the old ones, so a Ref taken earlier still points to the old
// product.
void InAppPurchasesService::ForgetPrices() {
    for (const ProductDefinition& definition : ConfigNode()->products)
        productCache.Set(definition.productId, CreateProduct(definition));
}

void InAppPurchasesService::OnQueryInventorySucceeded() {
    LogStep("OnQueryInventorySucceeded");
    // One initialized product is enough for success. An empty productCache counts as a failure
    // too.
    if (std::ranges::none_of(productCache, [](const auto& entry) { return entry.second->Initialized(); })) {
        LogStep("OnQueryInventorySucceeded Successfully returned 0 details.");
        productsInitialized = false;
        return ProductsInitializationFailed.Raise();
    }
    // Reads the old flag while setting it, so a second good answer neither repeats the event nor
    // starts another restore.
    if (std::exchange(productsInitialized, true)) return;
    ProductsInitializationSucceeded.Raise();
    if (IsInitialized() && ShouldAutomaticallyRestorePurchases()) RestorePurchases();
}

void InAppPurchasesService::OnQueryInventoryFailed() {
    LogStep("OnQueryInventoryFailed");
    productsInitialized = false;
    ProductsInitializationFailed.Raise();
}

// Purchases.

Ref<IPurchase> InAppPurchasesService::GetPurchase(std::string_view purchaseToken) const {
    const Ref<IPurchase>* found = purchaseCache.Find(purchaseToken);
    return found ? *found : nullptr;
}

void InAppPurchasesService::Remember(const PurchaseRef& purchase) {
    // Purchases without a token have no key and are not kept, so a lookup with an empty token
    // finds nothing.
    if (!purchase->token.empty()) purchaseCache.Set(purchase->token, purchase);
}

Ref<Purchase> InAppPurchasesService::FindOrMakePurchase(const std::string& storeProductId,
                                                        const std::string& token) {
    // Reports on one token share one record, so what was noted on it is not lost. The store id
    // matters only for a token that is new.
    if (PurchaseRef known = As<InAppPurchases::Purchase>(GetPurchase(token))) return known;
    PurchaseRef made = CreatePurchase(GetProductId(storeProductId), token);
    Remember(made);
    return made;
}

// Null when no purchase passes, which Consume treats as having nothing to consume.
Ref<Purchase>
InAppPurchasesService::FindNewest(const std::function<bool(const InAppPurchases::Purchase&)>& passes) const {
    PurchaseRef newest;
    for (const auto& [token, known] : purchaseCache) {
        PurchaseRef purchase = As<InAppPurchases::Purchase>(known);
        if (passes(*purchase) && (!newest || purchase->date > newest->date)) newest = purchase;
    }
    return newest;
}

void InAppPurchasesService::Purchase(const std::string& productId) {
    LogStep("Purchase");
    WillPurchase.Raise(productId);
}

void InAppPurchasesService::OnPurchaseUpdated(const PurchaseRef& purchase) {
    Log::InfoFormat("{0}::OnPurchaseUpdated State: {1} ProductId: {2}", BareName(*this), purchase->state,
                    purchase->ProductId());
    // Listeners must not hear of success before the goods are saved, so this case is told later by
    // ReportFinished. Other outcomes go straight out.
    if (purchase->state == PurchaseState::Succeeded && IsUnfinished(*purchase)) return Deliver(purchase);
    PurchaseUpdated.Raise(purchase);
}

bool InAppPurchasesService::IsUnfinished(const InAppPurchases::Purchase& purchase) const {
    // With this default, purchases of other types skip Deliver and so never reach the receiver
    // from here.
    return purchase.Is(ProductType::Consumable);
}

// A restore may name a purchase that is on its way already.
void InAppPurchasesService::Deliver(const PurchaseRef& purchase) {
    double now = Clock::UnscaledTime();
    // Gives up on old deliveries so that a new report of the same token can start again. One begun
    // at 100 s still blocks a repeat at 129 s, but not at 130 s.
    std::erase_if(deliveries, [&](const Delivery& old) { return now - old.startTime >= PlatformPatience; });
    auto isSame = [&](const Delivery& other) { return other.purchase->token == purchase->token; };
    if (std::ranges::any_of(deliveries, isSame)) return;
    // Entered before the receiver is called, because the answer may come within that call and
    // ReportFinished looks for the entry.
    deliveries.push_back({purchase, now});
    if (!receiver) return OnReceived(purchase, true);
    receiver->Receive(purchase, {this, [this, purchase](bool isSaved) { OnReceived(purchase, isSaved); }});
}

void InAppPurchasesService::OnReceived(const PurchaseRef& purchase, bool isSaved) {
    if (!IsInitialized()) return;
    if (isSaved) {
        // Must precede Finish: ReportFinished uses this mark to match a failure that carries no
        // token.
        deliveredTokens.insert(purchase->token);
        return Finish(*purchase);
    }
    bool isConsumable = purchase->Is(ProductType::Consumable);
    // Goods that were not saved leave the purchase unfinished at the platform, so a later restore
    // can bring it back. Listeners get a failure in its place.
    PurchaseRef failure =
        CreateFailedPurchase(purchase->ProductId(), isConsumable ? PurchaseFailureReason::ConsumeFailed
                                                                 : PurchaseFailureReason::None);
    // Ties the failure to its own delivery; matching by product could hit another purchase of the
    // same item.
    failure->token = purchase->token;
    ReportFinished(failure);
}

// Only sends the request. The outcome is told when OnConsumeSucceeded or OnConsumeFailed brings
// the answer.
void InAppPurchasesService::Finish(const InAppPurchases::Purchase& purchase) {
    LogStep("Consume");
    WillConsume.Raise(purchase.ProductId());
    SendConsume(purchase);
}

void InAppPurchasesService::ReportFinished(const PurchaseRef& outcome) {
    auto delivery = std::ranges::find_if(deliveries, [&](const Delivery& candidate) {
        const InAppPurchases::Purchase& purchase = *candidate.purchase;
        if (!outcome->token.empty()) return purchase.token == outcome->token;
        // Without a token, the first delivery of that product whose goods are saved is taken. If
        // two are under way and only the second is saved, the second is chosen.
        return purchase.ProductId() == outcome->ProductId() && deliveredTokens.contains(purchase.token);
    });
    // There may be no match, as when the delivery has expired; the outcome is still told.
    if (delivery != deliveries.end()) {
        outcome->token = delivery->purchase->token;
        deliveries.erase(delivery);
    }
    // Raised before EndRestores, so that a restore ends after the outcomes it waited for.
    PurchaseUpdated.Raise(outcome);
    EndRestores();
}

// Consuming.

bool InAppPurchasesService::IsConsumable(const InAppPurchases::Purchase& purchase) const {
    // The set is filled only by OnReceived, so a purchase found by a restore has to pass the
    // receiver before it can be consumed.
    return purchase.Is(ProductType::Consumable) && !purchase.consumed &&
           deliveredTokens.contains(purchase.token);
}

void InAppPurchasesService::Consume(const std::string& productId) {
    PurchaseRef newest = FindNewest([&](const InAppPurchases::Purchase& purchase) {
        return purchase.ProductId() == productId && IsConsumable(purchase);
    });
    if (newest) return Finish(*newest);
    LogStep("Consume");
    WillConsume.Raise(productId);
    Log::ErrorFormat("{0}::Consume No consumable products found for productId: {1}", BareName(*this),
                     productId);
    // Raised directly and not through OnConsumeFailed, since nothing was sent and no delivery may
    // be ended by it.
    ConsumeFailed.Raise(productId);
}

void InAppPurchasesService::ConsumeAll() {
    LogStep("ConsumeAll");
    for (const auto& [token, known] : purchaseCache) {
        PurchaseRef purchase = As<InAppPurchases::Purchase>(known);
        // Bypasses Finish, so WillConsume is not raised for these.
        if (IsConsumable(*purchase)) SendConsume(*purchase);
    }
}

void InAppPurchasesService::OnConsumeSucceeded(const PurchaseRef& purchase) {
    LogStep("OnConsumeSucceeded");
    ConsumeSucceeded.Raise(purchase);
    ReportFinished(purchase);
}

void InAppPurchasesService::OnConsumeFailed(const std::string& productId) {
    LogStep("OnConsumeFailed");
    ConsumeFailed.Raise(productId);
    // Only the product is known here, so ReportFinished finds the delivery and lends its token to
    // the failure.
    ReportFinished(CreateFailedPurchase(productId, PurchaseFailureReason::ConsumeFailed));
}

// Restoring.

void InAppPurchasesService::RestorePurchases() {
    LogStep("RestorePurchases");
    WillRestorePurchases.Raise();
}

void InAppPurchasesService::OnRestorePurchasesStarted() {
    LogStep("OnRestorePurchasesStarted");
    WillRestorePurchases.Raise();
}

void InAppPurchasesService::OnRestorePurchasesSucceeded(std::vector<std::string> tokens) {
    LogStep("OnRestorePurchasesSucceeded");
    // The platform's list may be older than a purchase that is on its way.
    for (const Delivery& delivery : deliveries) tokens.push_back(delivery.purchase->token);
    // An empty list is passed on as well and means that nothing was found. A token may occur
    // twice, from the platform and from a delivery.
    if (receiver) receiver->KeepOnly(tokens);
    // Counted, not flagged, so two restores that finish during one delivery raise two events.
    ++endingRestores;
    EndRestores();
}

void InAppPurchasesService::EndRestores() {
    double now = Clock::UnscaledTime();
    // An expired delivery stays in the list but holds nothing up. With one begun at 100 s, a
    // restore waits at 125 s and can end at 131 s.
    auto isAwaited = [&](const Delivery& delivery) { return now - delivery.startTime < PlatformPatience; };
    // Checked anew each round, as a listener may start a delivery that the remaining restores must
    // wait for. Counting down before the event keeps a nested call from announcing the same
    // restore twice.
    while (endingRestores > 0 && std::ranges::none_of(deliveries, isAwaited)) {
        --endingRestores;
        RestorePurchasesSucceeded.Raise();
    }
}

void InAppPurchasesService::OnRestorePurchasesFailed() {
    LogStep("OnRestorePurchasesFailed");
    RestorePurchasesFailed.Raise();
}

// Subscriptions.

void InAppPurchasesService::OnSubscriptionStarted(const PurchaseRef& purchase) {
    LogStep("OnSubscriptionStarted");
    SubscriptionStarted.Raise(purchase);
}

void InAppPurchasesService::OnSubscriptionEnded(const std::string& productId) {
    LogStep("OnSubscriptionEnded");
    SubscriptionEnded.Raise(productId);
}

void InAppPurchasesService::OnSubscriptionRenewed(const PurchaseRef& purchase) {
    LogStep("OnSubscriptionRenewed");
    SubscriptionRenewed.Raise(purchase);
}

// Stores each subscription that is not inactive under its own key, plus a list of hashes that
// tells LoadSubscriptions which to read. One that has become inactive merely leaves the list.
void InAppPurchasesService::SaveSubscriptions() {
    if (!ConfigNode()->enableLocalSubscriptionStorage) return;
    std::vector<std::string> hashes;
    for (const auto& [token, known] : purchaseCache) {
        PurchaseRef purchase = As<InAppPurchases::Purchase>(known);
        bool isLive =
            purchase->subscriptionInfo && purchase->subscriptionInfo->state != SubscriptionState::Inactive;
        if (!isLive || !purchase->Is(ProductType::Subscription)) continue;
        std::string key = SubscriptionKey(*purchase->product);
        preferences.SetText(key, purchase->GetSaveData());
        // Hashes the plain store id, unlike the key, which hashes the filled template.
        // LoadSubscriptions compares against this form.
        hashes.push_back(Sha1(purchase->product->StoreId()));
        Log::InfoFormat("{0}::SaveSubscriptions key: {1}\nvalue: {2}", BareName(*this), key,
                        LoggedSaveData(*purchase));
    }
    std::string list = Join(hashes, "|");
    preferences.SetText(SubscriptionStorageKey, list);
    preferences.Flush();
    Log::InfoFormat("{0}::SaveSubscriptions subsString: {1}", BareName(*this), list);
}

void InAppPurchasesService::LoadSubscriptions() {
    if (!ConfigNode()->enableLocalSubscriptionStorage || !preferences.Has(SubscriptionStorageKey)) return;
    std::string list = preferences.GetText(SubscriptionStorageKey);
    Log::InfoFormat("{0}::LoadSubscriptions subsString: {1}", BareName(*this), list);
    std::vector<std::string> hashes = Split(list, "|");
    // A hash cannot be turned back into an id, so each subscription product is hashed and sought
    // in the list. Products no longer configured are passed over.
    for (const auto& [id, product] : productCache) {
        if (product->Type() == ProductType::Subscription &&
            std::ranges::count(hashes, Sha1(product->StoreId())))
            LoadSubscription(*product);
    }
    // Rewrites the list from what is now in purchaseCache, which drops entries that did not load
    // or are inactive.
    SaveSubscriptions();
}

void InAppPurchasesService::LoadSubscription(const IProduct& product) {
    std::string key = SubscriptionKey(product);
    if (!preferences.Has(key)) return;
    // Starts without a token; the real one comes from the save data.
    PurchaseRef purchase = CreatePurchase(product.Id(), "");
    purchase->ReadSaveData(preferences.GetText(key));
    Log::InfoFormat("{0}::LoadSubscriptions key: {1}\nvalue: {2}", BareName(*this), key,
                    LoggedSaveData(*purchase));
    if (purchase->token.empty()) return;
    // A record already in memory wins over the stored copy.
    if (PurchaseRef known = As<InAppPurchases::Purchase>(GetPurchase(purchase->token))) {
        known->cached = true;
        return;
    }
    Remember(purchase);
    // Active() accepts only Active and FreeTrial, so OnHold and GracePeriod raise the event too.
    // The purchase is remembered first, so listeners can look it up.
    if (!purchase->subscriptionInfo || !purchase->subscriptionInfo->Active())
        SubscriptionEnded.Raise(product.Id());
}

} // namespace Nembrio::InAppPurchases
