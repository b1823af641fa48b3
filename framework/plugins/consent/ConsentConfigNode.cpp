/*
 * Describes the consent configuration to reflection, field by field, so that ConsentService can
 * have it deserialized from the node under ConfigKey.
 */
#include "framework/plugins/consent/ConsentConfigNode.h"

namespace Nembrio::Privacy {

DESCRIBE(ConsentTypeViewConfiguration) {
    c.FIELD(consentType).FIELD(consentViewTypeName).FIELD(askForConsentAutomatically);
}
DESCRIBE(ConsentConfigNode) {
    c.Base<Config::ConfigNode>().FIELD(consentTypeViewConfigurations);
    c.FIELD(consentManagementViewTypeName).FIELD(consentStatusDataTypeName);
}

} // namespace Nembrio::Privacy
