#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/plugins/advertisingid/AdvertisingIdentifierStatusProvider.h"

namespace Nembrio::Advertisements {

// Gives the advertising id through the first provider that the program has.
class AdvertisementsService : public CoreService, public IAdvertisementsService {
    DESCRIBED(AdvertisementsService)

public:
    AdvertisementsService(); // with its provider, so that it answers before it has started

    engine::Answer<Status> GetAdvertisingIdentifierStatusAsync() override;

protected:
    void Initialize() override {}
    void Deinitialize() override {}

private:
    engine::Ref<AdvertisingIdentifierStatusProvider> provider;
};

} // namespace Nembrio::Advertisements
