#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// Stands in sequences for "no advert".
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
    bool IsBannerShowed() const override { return false; }
    bool ShowBanner(BannerPosition position) override;
    bool HideBanner() override;
    void CacheInterstitial(const std::string& variant) override;
    bool IsInterstitialCached() override;
};

} // namespace PM
