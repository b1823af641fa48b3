#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/store/purchases/IPurchase.h"

namespace Nembrio::InAppPurchases {

// Ties a store item to what the platform sells.
struct ProductDefinition {
    std::string productId;
    std::string storeProductId;
    ProductType productType = ProductType::Consumable;
};

// Subscriptions of which one replaces the other.
struct SubscriptionGroupDefinition {
    std::vector<std::string> productIds;
};

// The publisher's parameters, from which the products can be imported.
class IPmsdkConfigurationImporter {
public:
    virtual ~IPmsdkConfigurationImporter() = default;

    virtual bool ContainsKeyAndroid(const std::string& key) const = 0;
    virtual std::string GetValueAndroid(const std::string& key) const = 0;
};

// What is sold for real money, on any platform.
class InAppPurchasesConfigNode : public Config::ConfigNode {
    DESCRIBED(InAppPurchasesConfigNode)

public:
    std::string plistImportSupportingData; // for the import: the ids of consumables, with commas between
    std::vector<ProductDefinition> products;
    std::vector<SubscriptionGroupDefinition> subscriptionGroups;
    bool enableLocalSubscriptionStorage = true;

    // What the parameters say nothing about stays as it is.
    virtual bool ImportConfigurationFromPmsdk(const IPmsdkConfigurationImporter& importer);

protected:
    // None when the parameters lack the key.
    virtual std::optional<std::string> GetPlistValue(const IPmsdkConfigurationImporter& importer,
                                                     const std::string& key) const = 0;
};

} // namespace Nembrio::InAppPurchases
