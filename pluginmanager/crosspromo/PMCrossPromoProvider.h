#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/crosspromo/TouchesSemafor.h"

namespace PM {

class CrossPromoAdsManager;
class PMCrossPromoMechanism;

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
    void InitializeOnStart(engine::Handle<engine::SceneObject> parent); // what starts it

    bool IsAdShowed() const override { return isAdShow; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string&) override { return false; }
    void CacheInterstitial(const std::string& variant) override;
    bool IsInterstitialCached() override;

    bool IsBannerShowed() const override { return isBannerShowed; }
    bool ShowBanner(BannerPosition position) override; // always in the middle of the lower edge
    bool HideBanner() override;

    PMVideoAvailability Availability() const override { return PMVideoAvailability::AfterCache; }
    bool IsVideoAvailable() override { return isVideoAvailable; }
    void CacheVideo(const std::string& variant) override; // fails: only the mechanism itself has one loaded
    void ShowVideoForCoin(const std::string& variant) override;

private:
    void FollowMechanism();
    void FollowVideos(CrossPromoAdsManager& player);
    void EndInterstitial(engine::Event<>& outcome);
    void EndBanner(engine::Event<>& outcome);
    engine::Routine AtEndOfFrame(std::function<void()> tell);
    void KeepOneCached();
    void OnVideoClick();
    void OnVideoSeen();
    bool EndVideo(); // answers whether a reward depended on it

    engine::Handle<PMCrossPromoMechanism> mechanism;
    engine::Subscription firstDocument;
    TouchesSemafor touches{*this};
    bool isAdShow = false;
    bool isBannerShowed = false;
    bool isVideoAvailable = false;
    bool isVideoOnScreen = false;           // one for a reward
    std::string lastVideoVariant = "START"; // until one is shown for a reward
};

} // namespace PM
