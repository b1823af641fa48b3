#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Nembrio::Metadata {

// The legal pages in one language.
struct LocalizedPrivacyPolicyUrls {
    std::string isoLanguageCode; // two letters
    std::string privacyPolicyUrl;
    std::string termsOfServiceUrl;
};

// What the publisher says about the application.
class ApplicationMetadataConfigNode : public Config::ConfigNode {
    DESCRIBED(ApplicationMetadataConfigNode)

public:
    static constexpr std::string_view ConfigKey = "core_applicationMetadata";
    std::string Key() const override { return std::string(ConfigKey); }

    int companyIndex = 0;
    std::string termsOfServiceUrl;
    std::string privacyPolicyUrl;
    std::vector<LocalizedPrivacyPolicyUrls> localizedUrls;
    std::string advertisingAttributionReportEndpoint;
    std::string appStoreId;
};

} // namespace Nembrio::Metadata
