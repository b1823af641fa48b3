/*
 * Builds, merges and saves the records of single payments. A constructor looks the product up in
 * the service and starts as Succeeded; the failed and pending kinds then overwrite that state.
 * Later reports of the same payment are folded in by Update, while GetSaveData and ReadSaveData
 * carry the token and subscription date through a short text.
 */
#include "framework/store/purchases/Purchase.h"

#include "framework/store/purchases/IInAppPurchasesService.h"
#include "framework/store/purchases/PurchaseTexts.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(Purchase) {}
DESCRIBE(FailedPurchase) {
    c.Base<Purchase>();
}
DESCRIBE(PendingPurchase) {
    c.Base<Purchase>();
}

// An unknown product id is logged and leaves product null, yet the record is still made, so users
// of product must test it first.
Purchase::Purchase(const IInAppPurchasesService& service, std::string_view productId, std::string token)
    : state(PurchaseState::Succeeded), product(As<InAppPurchases::Product>(service.GetProduct(productId))),
      token(std::move(token)) {
    if (product) return;
    Log::ErrorFormat("Purchase::Update No initialized products found with Id={0}, please check the config!",
                     productId);
}

// State and flags are taken as they come, false included; token, date and base cost give way only
// to a value that is really there.
void Purchase::Update(const Purchase& other) {
    state = other.state;
    if (!product)
        product = other.product;
    else if (other.product)
        product->Update(*other.product);
    TakeUnlessEmpty(token, other.token);
    if (other.date != DateTime::Min()) date = other.date;
    restored = other.restored;
    sandboxed = other.sandboxed;
    consumed = other.consumed;
    cached = other.cached;
    TakeUnlessEmpty(baseCost, other.baseCost);
    // The null test matters: SubscriptionInfo::Update given null would turn a known subscription
    // Inactive.
    if (!subscriptionInfo)
        subscriptionInfo = other.subscriptionInfo;
    else if (other.subscriptionInfo)
        subscriptionInfo->Update(other.subscriptionInfo.Get(), true);
}

std::string Purchase::Dump() const {
    return Format(
        "{0} dump:\nState={1}\n{2}\nToken={3}\nDate={4}\nRestored={5}\nBaseCost={6}\nSandboxed={7}\n"
        "Consumed={8}\nCached={9}",
        BareName(*this), InWords(state), product ? product->Dump() : "", Masked(token), date, restored,
        baseCost, sandboxed, consumed, cached);
}

// Token abc and expiry ticks 5 give "pt:abc|si:ed:5"; without subscription info the text ends in
// "si:".
std::string Purchase::GetSaveData() const {
    return Format("{0}:{1}|{2}:{3}", KeyPurchaseToken, token, KeySubscriptionInfo,
                  subscriptionInfo ? subscriptionInfo->GetDataString() : "");
}

void Purchase::ReadSaveData(std::string_view text) {
    OrderedMap<std::string, std::string> pairs = ReadSavedPairs(text, "|");
    // Only the token, this flag and the subscription info come back; state and product are left as
    // they were.
    cached = true;
    token = pairs[KeyPurchaseToken];
    if (const std::string* info = pairs.Find(KeySubscriptionInfo))
        subscriptionInfo = Make<InAppPurchases::SubscriptionInfo>(*info);
}

FailedPurchase::FailedPurchase(const IInAppPurchasesService& service, std::string_view productId,
                               PurchaseFailureReason reason)
    : Purchase(service, productId) {
    // Must follow the base constructor, which has just set Succeeded.
    state = PurchaseState::Failed;
    failureReason = reason;
    restored = reason == PurchaseFailureReason::AlreadyOwned;
}

PendingPurchase::PendingPurchase(const IInAppPurchasesService& service, std::string_view productId)
    : Purchase(service, productId) {
    state = PurchaseState::Pending;
}

} // namespace Nembrio::InAppPurchases
