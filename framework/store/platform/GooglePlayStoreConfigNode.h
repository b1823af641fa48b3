#pragma once

#include "framework/store/purchases/InAppPurchasesConfigNode.h"

namespace Nembrio::InAppPurchases {

// What all stores behind `engine::Billing` have in their settings.
class AndroidInAppPurchasesConfigNode : public InAppPurchasesConfigNode {
    DESCRIBED(AndroidInAppPurchasesConfigNode)

public:
    bool enableAutomaticPurchaseRestoration = true; // as soon as the products are known

    bool ImportConfigurationFromPmsdk(const IPmsdkConfigurationImporter& importer) override;
};

// The products that the game sells.
class GooglePlayStoreConfigNode : public AndroidInAppPurchasesConfigNode {
    DESCRIBED(GooglePlayStoreConfigNode)

public:
    static constexpr const char* ConfigKey = "iapsAndroidGooglePlayStore";

    std::string Key() const override { return ConfigKey; }

protected:
    std::optional<std::string> GetPlistValue(const IPmsdkConfigurationImporter& importer,
                                             const std::string& key) const override;
};

} // namespace Nembrio::InAppPurchases
