/*
 * Declares an adapter that offers interstitials and videos for coins through one network. Callers
 * ask for caching, check whether something is ready and then show it; the private handlers take
 * the network's reports and keep the flags that these checks read.
 */
#pragma once

#include "pluginmanager/ads/AdvertReports.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/common/Patience.h"

namespace PM {

// A network whose interstitials and videos have to be cached before they can be shown.
class AndroidLeadboltProvider : public IProvider,
                                public IAdsProvider,
                                public ICachedInterstitial,
                                public IVideoAds,
                                public VideoReports,
                                public InterstitialReports {
    DESCRIBED(AndroidLeadboltProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return isAdShown; }
    // False can also mean that caching has just begun, so a later call may succeed.
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string&) override { return false; }
    void CacheInterstitial(const std::string& variant) override;
    bool IsInterstitialCached() override { return isAdCached; }

    PMVideoAvailability Availability() const override { return PMVideoAvailability::AfterCache; }
    bool IsVideoAvailable() override { return videoCached; }
    void CacheVideo(const std::string& variant) override;
    // Success and failure both arrive as events.
    void ShowVideoForCoin(const std::string& variant) override;

private:
    void ModuleLoaded(const std::string& placement);
    void ModuleCached(const std::string& placement);
    void ModuleFailed(const std::string& placement, const std::string& why, bool whileCaching);
    void AdNotCached();
    void ModuleClosed(const std::string& placement);
    void MediaFinished(bool wasSeen);
    void FailVideo();

    bool isInitialized = false;
    // At most one of this and the next two is true: caching starts only when all are clear,
    // success turns it into cached, and showing turns cached into shown.
    bool isAdShown = false;
    bool isAdCached = false;
    bool adWhileCaching = false;
    AwaitedReply adReply;
    // Cleared when the showing starts, so a playing video no longer counts as available.
    bool videoCached = false;
    bool videoWhileCaching = false;
    bool videoWasViewed = false; // the current one has told its outcome
};

} // namespace PM
