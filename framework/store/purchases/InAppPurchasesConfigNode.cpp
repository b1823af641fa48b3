/*
 * Describes the configuration's fields to the engine and rebuilds its product list from the
 * publisher's parameters. The import gathers definitions by product id from the node's own list of
 * consumables, then from the parameter lists and subscription groups. Only after that does it
 * replace the node's lists.
 */
#include "framework/store/purchases/InAppPurchasesConfigNode.h"

#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"

namespace Nembrio::InAppPurchases {

using namespace engine;

DESCRIBE(ProductDefinition) {
    c.FIELD(productId).FIELD(storeProductId).FIELD(productType);
}
DESCRIBE(SubscriptionGroupDefinition) {
    c.FIELD(productIds);
}
DESCRIBE(InAppPurchasesConfigNode) {
    c.Base<Config::ConfigNode>();
    c.FIELD(plistImportSupportingData).FIELD(products).FIELD(subscriptionGroups);
    c.FIELD(enableLocalSubscriptionStorage);
}

bool InAppPurchasesConfigNode::ImportConfigurationFromPmsdk(const IPmsdkConfigurationImporter& importer) {
    OrderedMap<std::string, ProductDefinition> found;
    auto define = [&](const std::string& id, ProductType type) {
        // The product id is itself the parameter key that holds the store id. An id without that
        // parameter gets no definition.
        if (auto storeId = GetPlistValue(importer, id)) found.Set(id, {id, *storeId, type});
    };
    auto listOf = [&](const char* key) {
        std::optional<std::string> value = GetPlistValue(importer, key);
        return value ? Split(*value, ";") : std::vector<std::string>();
    };
    for (const std::string& id : Split(plistImportSupportingData, ","))
        if (!IsBlank(id)) define(std::string(Trim(id)), ProductType::Consumable);
    for (const std::string& id : listOf("NonconsumableIaps")) define(id, ProductType::NonConsumable);
    for (const std::string& id : listOf("SubscriptionIaps")) define(id, ProductType::Subscription);

    std::vector<SubscriptionGroupDefinition> groups;
    // Groups under both keys add up. The value "a,b;c" gives two groups, {a, b} and {c}.
    for (const char* key : {"Subscriptions", "SubscriptionGroups"}) {
        for (const std::string& group : listOf(key)) {
            groups.push_back({Split(group, ",")});
            for (const std::string& id : groups.back().productIds) define(id, ProductType::Subscription);
        }
    }

    // One product found is enough to drop the whole configured list, not just the entry with the
    // same id.
    if (!found.Empty()) products.clear();
    for (const auto& [id, definition] : found) products.push_back(definition);
    if (!groups.empty()) subscriptionGroups = std::move(groups);
    // The parameter says off and the field says on, so "TRUE" gives false and any other text gives
    // true.
    if (auto isOff = GetPlistValue(importer, "PM_DISABLE_SUBS_LOCAL_STORAGE"))
        enableLocalSubscriptionStorage = !EqualsIgnoringCase(*isOff, "true");
    return true;
}

} // namespace Nembrio::InAppPurchases
