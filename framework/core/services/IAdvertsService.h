#pragma once

#include "framework/core/services/ICoreService.h"
#include "framework/core/worker/Semaphore.h"

namespace Nembrio::Advertisements {

// These stand in "framework/plugins/adverts".
class IBanners;
class IInterstitials;
class IMoreGames;
class IVideos;

// Adverts by the keys of the game, whatever plug-in shows them: `Core::Adverts()`.
//
//     Core::Adverts()->Videos().Show("videoForCrate", {this, &Crate::VideoEnded});
class IAdvertsService : public virtual ICoreService {
public:
    // Locked while neither banners nor interstitials may show; for good once the no-ads item is owned.
    virtual Semaphore& DisplayRestrictions() = 0;

    virtual IBanners& Banners() = 0;
    virtual IInterstitials& Interstitials() = 0;
    virtual IMoreGames& MoreGames() = 0;
    virtual IVideos& Videos() = 0;
};

} // namespace Nembrio::Advertisements
