#pragma once

#include "engine/base/Answer.h"
#include "framework/core/services/ICoreService.h"

#include <optional>

namespace Nembrio::Advertisements {

// The advertising id, or why there is none.
struct AdvertisingIdentifierStatus {
    AdvertisingIdentifierStatus() = default;
    AdvertisingIdentifierStatus(std::string identifier, std::string error, bool isSupported)
        : advertisingIdentifier(std::move(identifier)), errorMessage(std::move(error)),
          isSupported(isSupported) {}

    std::string advertisingIdentifier;
    std::string errorMessage;
    bool isSupported = false;
};

// The advertising id without regard to consent: `Core::GetService<IAdvertisementsService>()`.
class IAdvertisementsService : public virtual ICoreService {
public:
    using Status = std::optional<AdvertisingIdentifierStatus>; // none on a platform without a provider

    virtual engine::Answer<Status> GetAdvertisingIdentifierStatusAsync() = 0;
};

} // namespace Nembrio::Advertisements
