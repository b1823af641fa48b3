#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/plugins/consent/Consent.h"

namespace Nembrio::Privacy {

// Which view asks for which types.
struct ConsentTypeViewConfiguration {
    ConsentType consentType = ConsentType::None;
    std::string consentViewTypeName;         // an IConsentView
    bool askForConsentAutomatically = false; // at each start, for those that are still unknown
};

// How the player is asked for consent, and where the answers are kept.
class ConsentConfigNode : public Config::ConfigNode {
    DESCRIBED(ConsentConfigNode)

public:
    static constexpr std::string_view ConfigKey = "consent";
    std::string Key() const override { return std::string(ConfigKey); }

    std::vector<ConsentTypeViewConfiguration> consentTypeViewConfigurations;
    std::string consentManagementViewTypeName; // an IConsentView for all types; empty: none
    std::string consentStatusDataTypeName;     // an IConsentStatusData
};

} // namespace Nembrio::Privacy
