#pragma once

#include "pluginmanager/ads/AdvertReports.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/common/Patience.h"

namespace PM {

// A network whose interstitials are shown as soon as they arrive, and whose strips stand at any of six
// places.
class AndroidMdotMProvider : public IProvider,
                             public IAdsProvider,
                             public IBannerProvider,
                             public InterstitialReports {
    DESCRIBED(AndroidMdotMProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return isAdShow; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string& variant) override { return ShowAd(variant); }

    bool IsBannerShowed() const override { return isBannerShow; }
    bool ShowBanner(BannerPosition position) override;
    bool HideBanner() override;

    void OnPaused(bool isPaused) override;

private:
    void MarkFirstInstall();
    void InterstitialReceived();
    void InterstitialFailed();
    void BannerFailed();
    void BannerClicked();

    bool isAdShow = false;   // asked for, or on the screen
    bool isOnScreen = false; // it has arrived
    AwaitedReply reply;
    bool isBannerShow = false;
};

} // namespace PM
