#pragma once

#include "pluginmanager/ads/StudioAdverts.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// The studio's own adverts, which come with the game. What they look like lies in
// PluginManager/OlvexBannerAll.
class OlvexAdsProvider : public IProvider, public IAdsProvider, public IBannerProvider {
    DESCRIBED(OlvexAdsProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return isAdShow; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string&) override { return false; }
    bool IsBannerShowed() const override { return false; }
    bool ShowBanner(BannerPosition position) override;
    bool HideBanner() override;

    // For the set of adverts
    void EndOfFullscreenAd();
    void OnClickOnBanner();

private:
    engine::Handle<StudioAdverts> adverts;
    bool isAdShow = false; // one was shown
};

} // namespace PM
