/*
 * Lists the stored fields of the metadata node and of its per-language entries, which it holds by
 * value in localizedUrls.
 */
#include "framework/core/metadata/ApplicationMetadataConfigNode.h"

namespace Nembrio::Metadata {

DESCRIBE(LocalizedPrivacyPolicyUrls) {
    c.FIELD(isoLanguageCode).FIELD(privacyPolicyUrl).FIELD(termsOfServiceUrl);
}

DESCRIBE(ApplicationMetadataConfigNode) {
    c.Base<Config::ConfigNode>();
    c.FIELD(companyIndex).FIELD(termsOfServiceUrl).FIELD(privacyPolicyUrl).FIELD(localizedUrls);
    c.FIELD(advertisingAttributionReportEndpoint).FIELD(appStoreId);
}

} // namespace Nembrio::Metadata
