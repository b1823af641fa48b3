/*
 * Answers advert, banner and interstitial calls with nothing to load: IsAdShowed stays false,
 * CacheInterstitial does no work and IsInterstitialCached is true from the start. The one state
 * kept between calls is isBannerShowed, which IsBannerShowed hands out.
 */
#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Stands in sequences for "no advert": all goes as with one, but there is nothing to see.
class EmptyAdProvider : public IProvider,
                        public IAdsProvider,
                        public IBannerProvider,
                        public ICachedInterstitial {
    DESCRIBED(EmptyAdProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return false; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string& variant) override;
    bool IsBannerShowed() const override { return isBannerShowed; }
    bool ShowBanner(BannerPosition position) override;
    bool HideBanner() override;
    void CacheInterstitial(const std::string&) override {}
    // True even before CacheInterstitial was called, so a caller that checks first goes on to
    // ShowAd.
    bool IsInterstitialCached() override { return true; }

private:
    engine::Routine EndAd();
    engine::Routine EndBanner();

    bool isBannerShowed = false;
};

} // namespace PM
