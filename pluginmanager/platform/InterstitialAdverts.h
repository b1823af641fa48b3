#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/config/Ad.h"

namespace PM {

// Shows one full-screen advert at a time, and decides whether any advert may show now.
class InterstitialAdverts : public engine::Component {
    DESCRIBED(InterstitialAdverts)

public:
    static SharedAd LastAd(); // an entry named "Empty" before the first

    void ShowAdIfPossible();
    void ShowAdWithVariant(const std::string& variant, bool alwaysShow);
    void CacheAdWithVariant(const std::string& variant);
    bool IsAdCached(const std::string& variant);
    void ShowCachedAdWithVariant(const std::string& variant);
    bool IsAdVisible() const;

    void BlockAllAds();
    void UnlockAllAds();
    bool AreAllAdsBlocked() const { return false; }
    void ResetAdsDelay();
    void BlockAdsAfterBuyingInapp();

    bool IsShowingAdsPossible(PMFunctionality functionality, bool isMoreGames = false,
                              bool alwaysShow = false, bool ignoreBlockAllAds = false);
};

} // namespace PM
