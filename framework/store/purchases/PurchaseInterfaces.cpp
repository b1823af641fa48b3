/*
 * Gives the reflection system the value names of ProductType and PurchaseState, and tags the two
 * store service interfaces with ServiceIdentifyingType. A new enum value has to be listed here as
 * well to be described.
 */
#include "engine/reflect/Describe.h"
#include "framework/core/services/ServiceDeclarations.h"
#include "framework/store/purchases/IInAppPurchasesService.h"
#include "framework/store/purchases/INativeStoreService.h"

namespace Nembrio::InAppPurchases {

DESCRIBE(ProductType) {
    c.VALUE(None).VALUE(Consumable).VALUE(NonConsumable).VALUE(Subscription);
}
DESCRIBE(PurchaseState) {
    c.VALUE(Unspecified).VALUE(Succeeded).VALUE(Failed).VALUE(Pending);
}
DESCRIBE(IInAppPurchasesService) {
    c.With(Initialization::ServiceIdentifyingType{});
}

} // namespace Nembrio::InAppPurchases

namespace Nembrio::Native {

DESCRIBE(INativeStoreService) {
    c.With(Initialization::ServiceIdentifyingType{});
}

} // namespace Nembrio::Native
