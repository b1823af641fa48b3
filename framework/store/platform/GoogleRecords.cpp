/*
 * Interprets the platform's records for this store: type texts, state numbers, the acknowledged
 * mark inside the original JSON, and the response codes of failures. Purchases get their values
 * through Read and merge later ones through Update, each extending the Android version. Values
 * that are not recognised become None or Unspecified instead of raising an error.
 */
#include "framework/store/platform/GoogleRecords.h"

#include "engine/base/Format.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Text.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(GoogleProduct) {
    c.Base<AndroidProduct>();
}
DESCRIBE(GooglePurchase) {
    c.Base<AndroidPurchase>();
}
DESCRIBE(GoogleFailedPurchase) {
    c.Base<FailedPurchase>();
}

namespace {

// JSON that cannot be read counts as not acknowledged. The service then regards the purchase as
// unfinished, so it is not wrongly taken for settled.
bool SaysAcknowledged(const std::string& originalJson) {
    try {
        return JsonValue::Read(originalJson)["acknowledged"].Bool();
    } catch (const JsonError&) {
        return false;
    }
}

} // namespace

// The text does not tell a consumable from a lasting product, so a one-time product becomes a
// consumable here. AndroidProduct::Update asks only when the product has no type yet, so a type
// from the definition wins.
ProductType GoogleProduct::ResolveProductType(std::string_view text) const {
    if (EqualsIgnoringCase(text, ProductTypeIap)) return ProductType::Consumable;
    return EqualsIgnoringCase(text, ProductTypeSubscription) ? ProductType::Subscription : ProductType::None;
}

PurchaseState GooglePurchase::ResolvePurchaseState(int recordState) const {
    switch (recordState) {
    case StorePurchase::Failed: return PurchaseState::Failed;
    case StorePurchase::Purchased: return PurchaseState::Succeeded;
    case StorePurchase::Pending: return PurchaseState::Pending;
    default: return PurchaseState::Unspecified;
    }
}

void GooglePurchase::Read(const StorePurchase& record) {
    AndroidPurchase::Read(record);
    acknowledged = SaysAcknowledged(record.originalJson);
    // A time of zero or less means that none is known, and the earliest date stands for that.
    date = record.purchaseTime > 0 ? DateTime::FromUnixMilliseconds(record.purchaseTime) : DateTime::Min();
}

void GooglePurchase::Update(const Purchase& other) {
    AndroidPurchase::Update(other);
    // Once acknowledged, a purchase stays so: true merged with false remains true, and an older
    // record cannot take the mark back.
    if (const auto* google = dynamic_cast<const GooglePurchase*>(&other))
        acknowledged |= google->acknowledged;
}

std::string GooglePurchase::Dump() const {
    return Format("{0}\nAcknowledged={1}", AndroidPurchase::Dump(), acknowledged);
}

// For failures that come without a platform record, such as a product that is not configured; the
// response and message texts are then not set.
GoogleFailedPurchase::GoogleFailedPurchase(const IInAppPurchasesService& service, std::string_view productId,
                                           PurchaseFailureReason reason, int billingResponseCode)
    : FailedPurchase(service, productId, reason), billingResponseCode(billingResponseCode) {}

// The reason is derived from the code, and the code is kept beside it because several codes share
// one reason.
GoogleFailedPurchase::GoogleFailedPurchase(const IInAppPurchasesService& service, std::string_view productId,
                                           const StorePurchase& record)
    : FailedPurchase(service, productId, ResolvePurchaseFailureReason(record.billingResponseCode)),
      billingResponseCode(record.billingResponseCode), billingResponse(record.billingResponse),
      debugMessage(record.debugMessage) {}

// Reduces the platform's codes to the reasons that the game knows: 2 and -1 both give
// PurchasingUnavailable, 1 gives UserCancelled. A code not listed, such as 6, gives None, and then
// only billingResponseCode tells what happened.
PurchaseFailureReason GoogleFailedPurchase::ResolvePurchaseFailureReason(int billingResponseCode) {
    switch (billingResponseCode) {
    case -2: // the feature is not supported
    case -1: // disconnected
    case 2:  // the service is down
    case 3: return PurchaseFailureReason::PurchasingUnavailable;
    case 1: return PurchaseFailureReason::UserCancelled;
    case 4: return PurchaseFailureReason::ProductNotConfigured;
    case 7: return PurchaseFailureReason::AlreadyOwned;
    default: return PurchaseFailureReason::None;
    }
}

} // namespace Nembrio::InAppPurchases
