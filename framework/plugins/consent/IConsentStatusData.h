#pragma once

#include "engine/base/Answer.h"
#include "framework/plugins/consent/Consent.h"

namespace Nembrio::Privacy {

// Where the status of each single type is kept. One that was never set is Unknown.
class IConsentStatusData {
public:
    virtual ~IConsentStatusData() = default;

    virtual void Initialize() {}                          // once, before all else
    virtual engine::Answer<> WaitForInitialization() = 0; // also answers when nothing can be read
    virtual ConsentStatus GetConsentStatus(ConsentType type) const = 0;
    virtual void SetConsentStatus(ConsentType type, ConsentStatus status) = 0;
    virtual engine::Answer<bool> SaveConsentStatuses() = 0;
};

// The name under which a status is stored: "consent_status_Analytics".
std::string GetConsentStatusPrefKey(ConsentType type);

} // namespace Nembrio::Privacy
