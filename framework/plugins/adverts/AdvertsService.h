#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/Banners.h"
#include "framework/plugins/adverts/Interstitials.h"
#include "framework/plugins/adverts/MoreGames.h"
#include "framework/plugins/adverts/Videos.h"

namespace Nembrio::Advertisements {

// Owns the four kinds of adverts, and switches the unasked ones off for a player who owns the no-ads item.
class AdvertsService : public AsyncCoreService, public IAdvertsService {
    DESCRIBED(AdvertsService)

public:
    // Blocks and mutes the game for an advert. Each show wants one hide.
    static void ShowActivity(bool withTransition = true);
    static void HideActivity(bool withTransition = true);

    Semaphore& DisplayRestrictions() override { return displayRestrictions; }
    IBanners& Banners() override { return banners; }
    IInterstitials& Interstitials() override { return interstitials; }
    IMoreGames& MoreGames() override { return moreGames; }
    IVideos& Videos() override { return videos; }

protected:
    void Initialize(std::function<void(bool)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;

private:
    void UpdateDisplayAdsProperty();

    engine::Ref<AdvertsConfigNode> config;
    Semaphore displayRestrictions;
    bool wasDisplayRestrictionsSemaphoreSet = false;
    engine::Subscription purchases;

    Advertisements::Banners banners{displayRestrictions};
    Advertisements::Interstitials interstitials{displayRestrictions};
    Advertisements::MoreGames moreGames;
    Advertisements::Videos videos;
};

} // namespace Nembrio::Advertisements
