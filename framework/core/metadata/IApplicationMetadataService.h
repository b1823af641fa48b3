#pragma once

#include "framework/core/services/ICoreService.h"

#include <string>

namespace Nembrio::Metadata {

// Who the application is and where its legal pages are: `Core::GetService<IApplicationMetadataService>()`.
class IApplicationMetadataService : public virtual ICoreService {
public:
    virtual std::string StoreApplicationIdentifier() const = 0;
    // In the machine's language where there is such a page.
    virtual std::string GetPrivacyPolicyUrl() const = 0;
    virtual std::string GetTermsOfServiceUrl() const = 0;
};

} // namespace Nembrio::Metadata
