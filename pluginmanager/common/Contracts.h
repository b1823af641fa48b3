#pragma once

#include "pluginmanager/common/Types.h"

// What a partner's adapter may be able to do besides being an IProvider. Its events come on the main thread.
// A tag is the short name under which the adapter is registered, a variant that of the sequence which asked
// for the advert.
namespace PM {

using TagEvent = engine::Event<const std::string&>;
using RequestEvent = engine::Event<const std::string&, const std::string&>; // tag and variant

// Full-screen adverts and pages of more games.
class IAdsProvider {
public:
    virtual ~IAdsProvider() = default;

    // After a `true` of ShowAd exactly one of the first two follows, or all further adverts wait for it.
    engine::Event<> AdFailEvent;
    engine::Event<> EndOfAdEvent;
    engine::Event<> EndOfMoreGamesEvent;

    virtual bool IsAdShowed() const = 0;
    virtual bool ShowAd(const std::string& variant) = 0; // false: nothing now, ask the next one
    virtual bool ShowMoreGames(const std::string& variant) = 0;
};

// Strips at the edge of the screen.
class IBannerProvider {
public:
    virtual ~IBannerProvider() = default;

    TagEvent ClickOnBannerEvent;
    // After a `true` of ShowBanner one of these ends it. The first also follows each HideBanner.
    engine::Event<> BannerHideEvent;
    engine::Event<> BannerIsNotShownEvent;

    bool isBannerEnable = true; // false once it is excluded

    virtual bool IsBannerShowed() const = 0;
    virtual bool ShowBanner(BannerPosition position) = 0;
    virtual bool HideBanner() = 0;
};

// Full-screen adverts that are loaded before they are wanted.
class ICachedInterstitial {
public:
    virtual ~ICachedInterstitial() = default;

    virtual void CacheInterstitial(const std::string& variant) = 0;
    virtual bool IsInterstitialCached() = 0;
};

// Reports about full-screen adverts.
class IInterstitialTracking {
public:
    virtual ~IInterstitialTracking() = default;

    RequestEvent GetInterstitialRequestEvent;
    TagEvent InterstitialCachedSuccessfulEvent;
    TagEvent InterstitialCachedFailEvent;
    TagEvent InterstitialClickedEvent;
    TagEvent InterstitialDisplayEvent;
};

// How far an answer to "is there a video?" can be trusted.
enum class PMVideoAvailability : std::int32_t { Instant = 0, AfterCache = 1, ImpossibleToVerify = 2 };

// Videos that the player watches for a reward.
class IVideoAds {
public:
    virtual ~IVideoAds() = default;

    // Exactly one of these follows each ShowVideoForCoin.
    engine::Event<int> VideoWatchedWithSuccessEvent; // with the amount that the network names
    engine::Event<> FailWhileWatchingVideoEvent;
    engine::Event<> VideoWatchingCancelledEvent;

    bool isVideoEnable = true; // false once it is excluded

    virtual PMVideoAvailability Availability() const = 0;
    virtual bool IsVideoAvailable() = 0;
    virtual void CacheVideo(const std::string& variant) = 0;
    virtual void ShowVideoForCoin(const std::string& variant) = 0;
};

// The same videos for one place in the game.
class IVideoLocation {
public:
    virtual ~IVideoLocation() = default;

    virtual bool IsVideoAvailable(const std::string& placement) = 0;
    virtual void CacheVideo(const std::string& variant, const std::string& placement) = 0;
    virtual void ShowVideoForCoin(const std::string& variant, const std::string& placement) = 0;
};

// Reports about videos.
class IVideoTracking {
public:
    virtual ~IVideoTracking() = default;

    RequestEvent GetVideoRequestEvent;
    TagEvent VideoCachedSuccessfulEvent;
    TagEvent VideoCachedFailEvent;
    TagEvent VideoClickEvent;
    TagEvent VideoDisplayEvent;
};

// Takes the player's touches from the game and gives them back.
class ITouchesDisablingPossible {
public:
    virtual ~ITouchesDisablingPossible() = default;

    engine::Event<> TouchesEnableEvent;
    engine::Event<> TouchesDisableEvent;
};

// Full-screen adverts for one place in the game.
class ILocationAdsProvider {
public:
    virtual ~ILocationAdsProvider() = default;

    virtual bool ShowAdWithLocation(const std::string& location) = 0;
    virtual bool ShowMoreGamesWithLocation(const std::string& location) = 0;
};

// Strips for one place in the game.
class ILocationBannersProvider {
public:
    virtual ~ILocationBannersProvider() = default;

    virtual bool ShowBannerWithLocation(const std::string& location, BannerPosition position) = 0;
};

// Walls of tasks that earn points.
class IOfferWallProvider {
public:
    virtual ~IOfferWallProvider() = default;

    engine::Event<> EndOfOfferWallEvent;
    engine::Event<> OfferwallDisplayEvent;
    engine::Event<> FailWhileOfferWallEvent;
    engine::Event<int> EarnOfferWallRewardEvent;
    // Exactly one of these follows each GetOfferWallPoints.
    engine::Event<int, const std::string&> GetOfferWallPointsEvent;
    engine::Event<> FailToGetOfferWallPointsEvent;

    virtual void ShowOfferWall() = 0;
    virtual void GetOfferWallPoints() = 0;
};

// Wants to know who plays. The id may come before the start or after it.
class IProviderWithUserId {
public:
    virtual ~IProviderWithUserId() = default;

    virtual void SetUserId(const std::string& userId) = 0;
    virtual bool HasUserId() const = 0;
};

// May be started only to report, while another network shows its adverts.
class IProviderTracking {
public:
    virtual ~IProviderTracking() = default;

    virtual void InitializeTracking(engine::Handle<engine::SceneObject> parent, const Texts& ids) = 0;
};

// Hears of the player's consent: just before it starts, and at each change.
class IConsent {
public:
    virtual ~IConsent() = default;

    virtual void SetConsent(bool hasConsent) = 0;
    virtual void ChangeConsent(bool hasConsent) = 0;
};

// Shows its adverts only in a share of the cases, from 0 to 1.
class IPercentageAds {
public:
    virtual ~IPercentageAds() = default;

    virtual bool ShowPercentageBanner(float percentage, BannerPosition position) = 0;
    virtual bool ShowPercentageAd(float percentage) = 0;
    virtual bool ShowPercentageMoreGames(float percentage) = 0;
};

// Can close a full-screen advert at once.
class IKillShowedAd {
public:
    virtual ~IKillShowedAd() = default;

    virtual void KillShowedAd() = 0;
};

// Loads a video for each of its places.
class IManyPlacementsVideo {
public:
    virtual ~IManyPlacementsVideo() = default;

    virtual bool AreAllPlacementCached() const = 0;
};

} // namespace PM
