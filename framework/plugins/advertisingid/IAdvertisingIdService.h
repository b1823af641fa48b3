#pragma once

#include "engine/base/Answer.h"
#include "framework/core/services/ICoreService.h"
#include "framework/plugins/consent/Consent.h"

namespace Nembrio::AdvertisingId {

// The id by which adverts know the player, and whether the player lets them. The id belongs into no log.
struct AdvertisingIdInfo {
    AdvertisingIdInfo() = default;

    bool IsSupported = false;
    std::string Id;
    Privacy::ConsentStatus ConsentStatus = Privacy::ConsentStatus::Unknown;
    std::string ErrorMessage;
};

// Asks the system for the advertising id: `Core::GetService<IAdvertisingIdService>()`. It works before it has
// started.
class IAdvertisingIdService : public virtual ICoreService {
public:
    engine::Event<Privacy::ConsentStatus> ConsentStatusChanged; // also with the first answer

    // Asks anew, unless an answer is still to come.
    virtual engine::Answer<AdvertisingIdInfo> GetAdvertisingIdInfoAsync() = 0;
    virtual Privacy::ConsentStatus GetCachedConsentStatus() const = 0; // Unknown before the first answer
};

} // namespace Nembrio::AdvertisingId
