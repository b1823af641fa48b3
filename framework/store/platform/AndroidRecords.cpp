/*
 * Copies the platform's records into products and purchases, with a different rule for each way
 * in. A product takes only what it lacks, Read overwrites the fields of a purchase, and an update
 * from another purchase goes through TakeUnlessEmpty for its texts.
 */
#include "framework/store/platform/AndroidRecords.h"

#include "framework/store/purchases/PurchaseTexts.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(AndroidProduct) {
    c.Base<Product>();
}
DESCRIBE(AndroidPurchase) {
    c.Base<Purchase>();
}

void AndroidProduct::Update(const StoreProduct& record) {
    // Each field is judged by itself: a product with a price but no currency code keeps the price
    // and takes the code.
    if (price.empty()) price = record.price;
    if (priceAmount <= 0) priceAmount = record.priceAmount;
    if (currencyCode.empty()) currencyCode = record.currencyCode;
    if (originalJson.empty()) originalJson = record.originalJson;
    if (type == ProductType::None) type = ResolveProductType(record.type);
    initialized = true;
    TrimPrice();
}

void AndroidPurchase::Read(const StorePurchase& record) {
    // The numbers of the states are left to the derived class to interpret.
    state = ResolvePurchaseState(record.state);
    token = record.purchaseToken;
    restored = record.restored;
    originalJson = record.originalJson;
    signature = record.signature;
    orderId = record.orderId;
}

void AndroidPurchase::Update(const Purchase& other) {
    Purchase::Update(other);
    // The other purchase may be of a different kind; then only the base's fields are updated.
    const auto* android = dynamic_cast<const AndroidPurchase*>(&other);
    if (!android) return;
    TakeUnlessEmpty(originalJson, android->originalJson);
    TakeUnlessEmpty(signature, android->signature);
    TakeUnlessEmpty(orderId, android->orderId);
}

std::string AndroidPurchase::Dump() const {
    return Format("{0}\nSignature={1}\nOrderId={2}", Purchase::Dump(), Masked(signature), orderId);
}

} // namespace Nembrio::InAppPurchases
