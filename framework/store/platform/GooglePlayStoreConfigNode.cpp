/*
 * Reads the settings for stores behind `engine::Billing` from an importer, taking the restoration
 * switch first and leaving the rest to the base.
 */
#include "framework/store/platform/GooglePlayStoreConfigNode.h"

#include "engine/base/Text.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(AndroidInAppPurchasesConfigNode) {
    c.Base<InAppPurchasesConfigNode>().FIELD(enableAutomaticPurchaseRestoration);
}
DESCRIBE(GooglePlayStoreConfigNode) {
    c.Base<AndroidInAppPurchasesConfigNode>();
}

bool AndroidInAppPurchasesConfigNode::ImportConfigurationFromPmsdk(
    const IPmsdkConfigurationImporter& importer) {
    // The key asks for manual restoration while the field means automatic, so the value is turned
    // round: "TRUE" gives false, "no" gives true. Without the key the field keeps its value.
    if (auto isManual = GetPlistValue(importer, "PM_FORCE_MANUAL_IAP_RESTORE"))
        enableAutomaticPurchaseRestoration = !EqualsIgnoringCase(*isManual, "true");
    return InAppPurchasesConfigNode::ImportConfigurationFromPmsdk(importer);
}

std::optional<std::string>
GooglePlayStoreConfigNode::GetPlistValue(const IPmsdkConfigurationImporter& importer,
                                         const std::string& key) const {
    // An absent key gives nullopt, which callers can tell from a key with an empty value.
    if (!importer.ContainsKeyAndroid(key)) return std::nullopt;
    return importer.GetValueAndroid(key);
}

} // namespace Nembrio::InAppPurchases
