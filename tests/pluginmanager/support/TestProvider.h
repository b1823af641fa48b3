#pragma once

#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"

namespace PM {

// A partner that can do everything and does what a test tells it. It notes what it was asked for.
class TestProvider : public IProvider,
                     public IAdsProvider,
                     public IBannerProvider,
                     public ICachedInterstitial,
                     public IInterstitialTracking,
                     public IVideoAds,
                     public IVideoLocation,
                     public IVideoTracking,
                     public ITouchesDisablingPossible,
                     public ILocationAdsProvider,
                     public ILocationBannersProvider,
                     public IOfferWallProvider,
                     public IProviderWithUserId,
                     public IProviderTracking,
                     public IConsent,
                     public IPercentageAds,
                     public IKillShowedAd,
                     public IManyPlacementsVideo {
    DESCRIBED(TestProvider)

public:
    enum class Outcome {
        Refuses,     // answers false; a video fails at once
        Accepts,     // End() and Fail() follow when the test says so
        EndsInside,  // the end comes before the call returns
        FailsInside, // so does a failure
        EndsLater,   // the end comes in the next frame
        FailsLater
    };
    Outcome outcome = Outcome::Accepts;
    bool isCached = true;
    bool isHidingSlowly = false; // the test tells of the end of a strip
    int reward = 1;
    int points = 10;
    std::vector<std::string> calls; // "ShowAd AFTER_MISSION"
    std::vector<bool> consents;

    // The end of what was accepted last.
    void End() { Finish(true); }
    void Fail() { Finish(false); }
    void CancelVideo();

    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;
    void InitializeTracking(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    bool IsAdShowed() const override { return shown == Shown::Ad; }
    bool ShowAd(const std::string& variant) override;
    bool ShowMoreGames(const std::string& variant) override;
    bool ShowAdWithLocation(const std::string& location) override;
    bool ShowMoreGamesWithLocation(const std::string& location) override;
    bool ShowPercentageAd(float percentage) override;
    bool ShowPercentageMoreGames(float percentage) override;
    void KillShowedAd() override;
    void CacheInterstitial(const std::string& variant) override;
    bool IsInterstitialCached() override { return isCached; }

    bool IsBannerShowed() const override { return isBannerShown; }
    bool ShowBanner(BannerPosition position) override;
    bool ShowBannerWithLocation(const std::string& location, BannerPosition position) override;
    bool ShowPercentageBanner(float percentage, BannerPosition position) override;
    bool HideBanner() override;

    PMVideoAvailability Availability() const override { return PMVideoAvailability::Instant; }
    bool IsVideoAvailable() override { return isCached; }
    bool IsVideoAvailable(const std::string&) override { return isCached; }
    void CacheVideo(const std::string& variant) override;
    void CacheVideo(const std::string& variant, const std::string& placement) override;
    void ShowVideoForCoin(const std::string& variant) override;
    void ShowVideoForCoin(const std::string& variant, const std::string& placement) override;
    bool AreAllPlacementCached() const override { return isCached; }

    void ShowOfferWall() override;
    void GetOfferWallPoints() override;

    void SetUserId(const std::string& userId) override;
    bool HasUserId() const override { return hasUserId; }
    void SetConsent(bool hasConsent) override { consents.push_back(hasConsent); }
    void ChangeConsent(bool hasConsent) override { consents.push_back(hasConsent); }

private:
    enum class Shown { Nothing, Ad, MoreGames, Video, OfferWall };

    bool Show(Shown what, const std::string& call);
    void Finish(bool well);

    Shown shown = Shown::Nothing;
    bool isBannerShown = false;
    bool hasUserId = false;
};

} // namespace PM
