/*
 * Holds the state of the mediation in separate groups: consent and user id, which may be set
 * before Initialize, then the interstitial, the current video and the strip. Callers ask and show
 * through the interface methods; the network's answers come to the private handlers, which change
 * the flags and raise the events.
 */
#pragma once

#include "pluginmanager/ads/AdvertReports.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/common/Patience.h"

namespace partners {
// Only references to these two are needed here, so whoever includes this header doesn't depend on
// the partner's.
class Mediation;
struct Impression;
} // namespace partners

namespace PM {

class AdImpressionTracker;

// The mediation that asks many networks at once: interstitials, rewarded videos and the strip at the bottom.
// It keeps videos ready by itself, the rest is loaded when asked for.
class IronSourceProvider : public IProvider,
                           public IBannerProvider,
                           public IVideoAds,
                           public VideoReports,
                           public IVideoLocation,
                           public ITouchesDisablingPossible,
                           public IAdsProvider,
                           public ILocationAdsProvider,
                           public ICachedInterstitial,
                           public InterstitialReports,
                           public IConsent,
                           public IProviderWithUserId {
    DESCRIBED(IronSourceProvider)

public:
    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    // Stores the answer and tells no one; Initialize passes it on. Once that has run,
    // ChangeConsent is the call that reaches the network.
    void SetConsent(bool hasConsent) override { consent = hasConsent; }
    void ChangeConsent(bool hasConsent) override;
    void SetUserId(const std::string& id) override;
    // Any id that was set counts, even an empty one.
    bool HasUserId() const override { return userId.has_value(); }

    // True from just before the network is asked to show until it reports closing or failure, so
    // also for the moment before the advert is seen.
    bool IsAdShowed() const override { return isAdShow; }
    bool ShowAd(const std::string& variant) override;
    bool ShowAdWithLocation(const std::string& location) override;
    bool ShowMoreGames(const std::string&) override { return false; }
    bool ShowMoreGamesWithLocation(const std::string&) override { return false; }
    void CacheInterstitial(const std::string& variant) override;
    bool IsInterstitialCached() override;

    PMVideoAvailability Availability() const override { return PMVideoAvailability::Instant; }
    bool IsVideoAvailable() override;
    bool IsVideoAvailable(const std::string& placement) override;
    void CacheVideo(const std::string& variant) override;
    void CacheVideo(const std::string& variant, const std::string& placement) override;
    void ShowVideoForCoin(const std::string& variant) override;
    void ShowVideoForCoin(const std::string& variant, const std::string& placement) override;

    // A hidden strip stays cached, so being cached alone doesn't mean it is on screen.
    bool IsBannerShowed() const override { return isBannerVisible && isBannerCached; }
    bool ShowBanner(BannerPosition position) override; // always at the bottom
    bool HideBanner() override;

    void OnPaused(bool isPaused) override;
    void OnQuitting() override;

private:
    static partners::Mediation& Network();
    static bool StartsWithUserId();
    void StartNetwork();
    void SendSegment();
    void TellSocialNetwork();
    void NoteMissingConsent();

    void FollowInterstitials();
    void FollowVideos();
    void FollowBanner();
    void LoadInterstitial(const std::string& variant);
    void ShowVideo(const std::string& variant, const std::string& placement, bool isAvailable);
    void FailVideo();
    void EndVideo();
    void InterstitialNotLoaded();
    void BannerLoaded();
    void BannerFailed();
    void Hide();
    void TrackRevenue(const partners::Impression& impression);

    engine::Handle<AdImpressionTracker> impressionTracker;
    std::string appKey; // empty before Initialize
    // Goes up in StartNetwork and is not lowered again; until then ShowBanner refuses.
    bool isNetworkStarted = false;
    // Without a value no id was given yet, which can hold back the start of the network.
    std::optional<std::string> userId;
    bool consent = false;
    bool wasConsentMissing = false; // when it was asked for last

    bool isAdShow = false;
    // From the request to its answer. StartNetwork lowers it too, as a new start leaves old
    // requests unanswered.
    bool whileCachingInterstitial = false;
    AwaitedReply interstitialReply;
    bool isVideoOn = false;   // until its outcome is told
    bool wasRewarded = false; // for the current video

    bool isBannerVisible = false; // or meant to be
    // Stays up while the strip is hidden; a failed load takes it down.
    bool isBannerCached = false;
    // Meanwhile ShowBanner refuses and HideBanner only leaves a wish in shouldHideBanner.
    bool isBannerCaching = false;
    AwaitedReply bannerReply;
    bool shouldHideBanner = false; // as soon as it is loaded
};

} // namespace PM
