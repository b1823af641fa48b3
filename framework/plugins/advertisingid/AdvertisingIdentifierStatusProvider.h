#pragma once

#include "engine/reflect/Describe.h"
#include "framework/plugins/advertisingid/IAdvertisementsService.h"

namespace Nembrio::Advertisements {

// Shares one request for the advertising id among all who ask meanwhile. A platform's class makes the
// request.
class AdvertisingIdentifierStatusProvider : public engine::Described {
    DESCRIBED(AdvertisingIdentifierStatusProvider)

public:
    using Status = IAdvertisementsService::Status;

    engine::Answer<Status> GetAdvertisingIdentifierStatus();

protected:
    virtual void RequestAdvertisingIdentifierStatus() = 0; // calls the next one once
    void OnAdvertisingIdentifierStatusReceived(const AdvertisingIdentifierStatus& status);

private:
    std::optional<engine::Answer<Status>> pending;
};

// Asks the device.
class AndroidAdvertisingIdentifierStatusProvider : public AdvertisingIdentifierStatusProvider {
    DESCRIBED(AndroidAdvertisingIdentifierStatusProvider)

private:
    void RequestAdvertisingIdentifierStatus() override;
};

} // namespace Nembrio::Advertisements
