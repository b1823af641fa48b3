/*
 * Describes the consent enums and interfaces for reflection and builds the preference key of a
 * consent type.
 */
#include "framework/plugins/consent/Consent.h"

#include "engine/reflect/Describe.h"
#include "framework/core/services/ServiceDeclarations.h"
#include "framework/plugins/consent/IConsentService.h"
#include "framework/plugins/consent/IConsentStatusData.h"
#include "framework/plugins/consent/IConsentView.h"

namespace Nembrio::Privacy {

DESCRIBE(ConsentType) {
    c.VALUE(None).VALUE(PrivacyPolicy).VALUE(Analytics).VALUE(Profiling).VALUE(AdvertisingIdentifier);
    c.VALUE(Over16YearsOld).VALUE(All);
}
DESCRIBE(ConsentStatus) {
    c.VALUE(Unknown).VALUE(Granted).VALUE(Denied);
}
DESCRIBE(IConsentService) {
    c.With(Initialization::ServiceIdentifyingType{});
}
DESCRIBE(IConsentStatusData) {}
DESCRIBE(IConsentView) {}

// The key contains the text form of the type. If that text changes, a status kept under the
// earlier key is no longer found under the new one.
std::string GetConsentStatusPrefKey(ConsentType type) {
    return "consent_status_" + engine::Value::Of(type).ToText();
}

} // namespace Nembrio::Privacy
