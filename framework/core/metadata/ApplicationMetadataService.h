#pragma once

#include "framework/core/metadata/ApplicationMetadataConfigNode.h"
#include "framework/core/metadata/IApplicationMetadataService.h"
#include "framework/core/services/CoreService.h"

namespace Nembrio::Metadata {

// Answers questions about the application from the configuration.
class ApplicationMetadataService final : public CoreService, public IApplicationMetadataService {
    DESCRIBED(ApplicationMetadataService)

public:
    std::string StoreApplicationIdentifier() const override;
    std::string GetPrivacyPolicyUrl() const override;
    std::string GetTermsOfServiceUrl() const override;

protected:
    void Initialize() override;
    void Deinitialize() override {}

private:
    const LocalizedPrivacyPolicyUrls* Localized() const; // none without pages in the machine's language

    engine::Ref<ApplicationMetadataConfigNode> node;
};

} // namespace Nembrio::Metadata
