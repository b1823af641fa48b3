#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/config/Ad.h"

#include <map>

namespace PM {

class PlatformPluginManager;

// Banners, adverts within a screen, rewarded videos and offer walls. An event tells how each has ended.
class OtherAdverts : public engine::Component {
    DESCRIBED(OtherAdverts)

public:
    static SharedAd LastBanner(); // an entry named "Empty" before the first
    static SharedAd LastVideo();

    void ShowBannerWithVariant(const std::string& variant, BannerPosition position);
    void HideBanner();
    // As soon as the campaigns are known; the last wish counts.
    void ShowScreenAd();
    void HideScreenAd();
    int CountMoreGames(); // games that the page of more games would list now

    bool IsAnyVideoAdAvailable(const std::string& variant, bool isVideoCaching);
    void ShowVideoForCoin(const std::string& variant, bool ignoreBlockAllAds, const std::string& placement);
    void CacheVideo(const std::string& variant); // asks again and again until there is one
    void ShowOfferWall(const std::string& variant);
    void GetOfferWallPoints(const std::string& variant);

private:
    PlatformPluginManager& Platform() const;
    void SwitchScreenAd(bool isOn);
    engine::Routine CacheUntilThereIsOne(std::string variant);

    engine::Subscription campaignsKnown;
    std::map<std::string, engine::RunningRoutine> caching; // by variant
};

} // namespace PM
