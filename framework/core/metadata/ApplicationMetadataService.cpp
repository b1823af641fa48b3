/*
 * Answers from the configuration node fetched in Initialize and from the engine's application
 * object. The two URL getters read that node without a check, so Initialize must have run first.
 * Both choose their page through Localized, which goes by the device's language.
 */
#include "framework/core/metadata/ApplicationMetadataService.h"

#include "engine/base/Text.h"
#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/metadata/SystemLocaleProvider.h"

namespace Nembrio::Metadata {

using namespace engine;

DESCRIBE(IApplicationMetadataService) {
    c.With(Initialization::ServiceIdentifyingType{});
}

DESCRIBE(ApplicationMetadataService) {
    c.Base<CoreService, IApplicationMetadataService>().With(RequiredServices{});
}

void ApplicationMetadataService::Initialize() {
    using Node = ApplicationMetadataConfigNode;
    node = Core::Config()->GetDeserializedPropertyTree<Node>(Node::ConfigKey);
}

std::string ApplicationMetadataService::StoreApplicationIdentifier() const {
    return application.identifier;
}

std::string ApplicationMetadataService::GetPrivacyPolicyUrl() const {
    const LocalizedPrivacyPolicyUrls* localized = Localized();
    // A matching entry wins even if its own URL is empty; the general URL is used only when no
    // entry matches.
    return localized ? localized->privacyPolicyUrl : node->privacyPolicyUrl;
}

std::string ApplicationMetadataService::GetTermsOfServiceUrl() const {
    const LocalizedPrivacyPolicyUrls* localized = Localized();
    return localized ? localized->termsOfServiceUrl : node->termsOfServiceUrl;
}

const LocalizedPrivacyPolicyUrls* ApplicationMetadataService::Localized() const {
    std::string language = SystemLocaleProvider::CultureInfo().Language();
    // Without this, an unknown language would match an entry whose code was left empty.
    if (language.empty()) return nullptr;
    for (const LocalizedPrivacyPolicyUrls& urls : node->localizedUrls) {
        if (EqualsIgnoringCase(urls.isoLanguageCode, language)) return &urls;
    }
    return nullptr;
}

} // namespace Nembrio::Metadata
