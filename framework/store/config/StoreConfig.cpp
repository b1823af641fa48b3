/*
 * Describes the store's configuration to the reflection layer, from the popup settings up to the
 * root node, which holds the currencies, the items and the popups.
 */
#include "framework/store/config/StoreConfig.h"

namespace OlvexStore::Config {

DESCRIBE(StorePopupType) {
    c.VALUE(MessageDialog).VALUE(UIWindow).VALUE(None);
}
DESCRIBE(StorePopupConfig) {
    c.FIELD(type).FIELD(windowResourcesTemplatePath).FIELD(dialogContent);
}
DESCRIBE(StorePopupsConfig) {
    c.FIELD(purchaseQueryPopup).FIELD(purchaseSuccessPopup).FIELD(purchaseFailPopup);
    c.FIELD(restoreSuccessPopup).FIELD(restoreFailPopup).FIELD(storeNotReadyPopup);
}
DESCRIBE(StoreConfig) {
    // Adds what ConfigNode describes of itself.
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(defaultCurrency).FIELD(enableAggresiveSaving).FIELD(enterActivityDuringItemRestore);
    c.FIELD(currencies).FIELD(storeItems).FIELD(popups);
}

} // namespace OlvexStore::Config
