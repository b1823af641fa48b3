#pragma once

#include "engine/scene/Routine.h"
#include "framework/plugins/advertisingid/AdvertisingIdService.h"

namespace Nembrio::AdvertisingId {

// Fetches the advertising id from the device. Limited tracking counts as Denied.
class AndroidAdvertisingIdService : public AdvertisingIdService {
    DESCRIBED(AndroidAdvertisingIdService)

private:
    void FetchAdvertisingIdInfo() override;
    engine::Routine AskDevice();
};

} // namespace Nembrio::AdvertisingId
