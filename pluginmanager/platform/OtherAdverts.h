#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/config/Ad.h"

namespace PM {

// Banners, adverts within a screen, the page of more games, rewarded videos and offer walls.
class OtherAdverts : public engine::Component {
    DESCRIBED(OtherAdverts)

public:
    static SharedAd LastBanner(); // an entry named "Empty" before the first
    static SharedAd LastVideo();

    bool IsShowingBannerPossible();
    void ShowBannerWithVariant(const std::string& variant, BannerPosition position);
    void HideBanner();
    void ShowScreenAd();
    void HideScreenAd();

    void ShowMoreGames();
    int CountMoreGames();

    bool IsAnyVideoAdAvailable(const std::string& variant, bool isVideoCaching);
    void ShowVideoForCoin(const std::string& variant, bool ignoreBlockAllAds, const std::string& placement);
    void CacheVideo(const std::string& variant);
    void ShowOfferWall(const std::string& variant);
    void GetOfferWallPoints(const std::string& variant);
};

} // namespace PM
