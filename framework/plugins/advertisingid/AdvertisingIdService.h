#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/plugins/advertisingid/IAdvertisingIdService.h"

namespace Nembrio::AdvertisingId {

// Shares one fetch among all who ask meanwhile and remembers its status. A platform's class does the fetch.
class AdvertisingIdService : public CoreService, public IAdvertisingIdService {
    DESCRIBED(AdvertisingIdService)

public:
    engine::Answer<AdvertisingIdInfo> GetAdvertisingIdInfoAsync() override;
    Privacy::ConsentStatus GetCachedConsentStatus() const override {
        return cachedStatus.value_or(Privacy::ConsentStatus::Unknown);
    }

protected:
    void Initialize() override {}
    void Deinitialize() override {}

    virtual void FetchAdvertisingIdInfo() = 0; // calls the next one once, perhaps before it returns
    void OnAdvertisingIdInfoReceived(const AdvertisingIdInfo& info);

private:
    std::optional<engine::Answer<AdvertisingIdInfo>> pending;
    std::optional<Privacy::ConsentStatus> cachedStatus;
};

} // namespace Nembrio::AdvertisingId
