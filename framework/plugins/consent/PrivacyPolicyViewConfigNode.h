#pragma once

#include "framework/core/metadata/ApplicationMetadataConfigNode.h"

namespace Nembrio::Privacy {

// What the privacy notice says.
class PrivacyPolicyViewConfigNode : public Config::ConfigNode {
    DESCRIBED(PrivacyPolicyViewConfigNode)

public:
    static constexpr std::string_view ConfigKey = "core.default_pp_screen";
    std::string Key() const override { return std::string(ConfigKey); }

    // Nothing reads these four: the addresses are those of the application's metadata.
    std::string termsOfServiceUrl;
    std::string privacyPolicyUrl;
    std::vector<Metadata::LocalizedPrivacyPolicyUrls> localizedUrls;
    int companyIndex = 0;

    bool pauseOrvaneWhenDisplayingPopup = true; // game time stands while the notice is up
    bool useLocalizationModule = true;          // the keys count, else the plain texts

    std::string popupTitleKey = "pp_popup_title";
    std::string popupContentKey = "pp_popup_contents_both";
    std::string privacyPolicyButtonLabelKey = "pp_privacy_policy_button_label";
    std::string termsOfServiceButtonLabelKey = "pp_tos_button_label";
    std::string acknowledgeButtonLabelKey = "pp_ack_button_label";
    std::string cancelMessageKey = "pp_cancel_label";

    std::string popupTitleText = "Important Notice";
    std::string popupContentText =
        "I confirm I have read and accept the Privacy Policy and Terms of Service.";
    std::string privacyPolicyButtonLabelText = "Privacy Policy";
    std::string termsOfServiceButtonLabelText = "Terms of Service";
    std::string acknowledgeButtonLabelText = "Accept & Continue";
    std::string cancelMessageText = "You need to accept the privacy policy first.";
};

} // namespace Nembrio::Privacy
