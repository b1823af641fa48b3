#pragma once

#include "pluginmanager/common/Types.h"

namespace PM {

// The part of PluginManager that shows adverts. How each ends is told by an event. A variant names a sequence
// of the configuration; an empty or unknown one means the main sequence.
class AdvertsApi {
public:
    // Interstitials
    static void ShowAdIfPossible();
    static void ShowAdWithVariant(AdVariant variant);
    // `alwaysShow` lifts the rests between adverts and the rule for versions in review.
    static void ShowAdWithVariant(const std::string& variant, bool alwaysShow = false);
    static bool IsAdCached(const std::string& variant);
    static void CacheAdWithVariant(const std::string& variant);
    static void ShowCachedAdWithVariant(const std::string& variant);
    static void BlockAllAds();
    static void UnlockAllAds();
    static void ResetAdsDelay();
    static void BlockAdsAfterBuyingInapp(); // for good; videos and the page of more games stay

    static void SetInGameplay(bool inGameplay);
    static void SetGameState(PM::GameState state);
    static PM::GameState GetGameState(); // the main menu without a manager

    // Banners, adverts within a screen, more games
    static void ShowBanner(BannerPosition position = BannerPosition::BottomCenter);
    static void ShowBannerWithVariant(const std::string& variant,
                                      BannerPosition position = BannerPosition::BottomCenter);
    static void HideBanner();
    static void ShowScreenAd();
    static void HideScreenAd();
    static void ShowMoreGames();
    static int CountMoreGames();

    // Rewarded videos and offer walls
    static bool IsAnyVideoAdAvailable(const std::string& variant, bool isVideoCaching = true);
    static void ShowVideoForCoin(const std::string& variant);
    static void ShowVideoForCoin(const std::string& variant, const std::string& placement);
    static void ShowVideoForCoin(const std::string& variant, Flag ignoreBlockAllAds);
    static void CacheVideo(const std::string& variant);
    static void ShowOfferWall(const std::string& variant);
    static void GetOfferWallPoints(const std::string& variant);

    // Icons of promoted games. Places and sizes are pixels; -1 leaves the size to the icon.
    static void RegisterInteractiveIconPlace(int x, int y, int iconSize = -1);
    static void RegisterSceneInteractiveIcon(int iconId);
    static void UnregisterInteractiveIconPlace(int x, int y, float secondsToHide);
    static void UnregisterSceneInteractiveIcon(int iconId, float secondsToHide);
    static void UnregisterAllInteractiveIconPlaces(float secondsToHide);
    static void UnregisterAllInteractiveIcons(float secondsToHide);
    static int GetAvailableIconsCount();
};

} // namespace PM
