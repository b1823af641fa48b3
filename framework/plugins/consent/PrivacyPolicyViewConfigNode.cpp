/*
 * Describes the configuration node to reflection, with its base class and its fields.
 */
#include "framework/plugins/consent/PrivacyPolicyViewConfigNode.h"

namespace Nembrio::Privacy {

DESCRIBE(PrivacyPolicyViewConfigNode) {
    c.Base<Config::ConfigNode>();
    // A field added to the class has to be listed here as well, or reflection does not know of it.
    // The names must match the members.
    c.FIELD(termsOfServiceUrl).FIELD(privacyPolicyUrl).FIELD(localizedUrls).FIELD(companyIndex);
    c.FIELD(pauseOrvaneWhenDisplayingPopup).FIELD(useLocalizationModule);
    c.FIELD(popupTitleKey).FIELD(popupContentKey).FIELD(privacyPolicyButtonLabelKey);
    c.FIELD(termsOfServiceButtonLabelKey).FIELD(acknowledgeButtonLabelKey).FIELD(cancelMessageKey);
    c.FIELD(popupTitleText).FIELD(popupContentText).FIELD(privacyPolicyButtonLabelText);
    c.FIELD(termsOfServiceButtonLabelText).FIELD(acknowledgeButtonLabelText).FIELD(cancelMessageText);
}

} // namespace Nembrio::Privacy
