#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Lets the studio's own promotion take its turn among the advert networks.
class PMCrossPromoProvider : public IProvider,
                             public IAdsProvider,
                             public ITouchesDisablingPossible,
                             public ICachedInterstitial,
                             public IBannerProvider,
                             public IVideoAds,
                             public IVideoTracking {
    DESCRIBED(PMCrossPromoProvider)

public:
    bool IsCrossPromotion() const override { return true; }
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    void InitializeOnStart(engine::Handle<engine::SceneObject> parent);

    bool IsAdShowed() const override { return false; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string& variant) override;
    void CacheInterstitial(const std::string& variant) override;
    bool IsInterstitialCached() override;

    bool IsBannerShowed() const override { return false; }
    bool ShowBanner(BannerPosition position) override;
    bool HideBanner() override;

    PMVideoAvailability Availability() const override { return PMVideoAvailability::AfterCache; }
    bool IsVideoAvailable() override;
    void CacheVideo(const std::string& variant) override;
    void ShowVideoForCoin(const std::string& variant) override;
};

} // namespace PM
