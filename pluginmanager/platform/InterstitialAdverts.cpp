#include "pluginmanager/platform/InterstitialAdverts.h"

#include "engine/device/Preferences.h"

namespace PM {

using namespace engine;

DESCRIBE(InterstitialAdverts) {
    c.Base<Component>();
}

SharedAd InterstitialAdverts::LastAd() {
    return {};
}

void InterstitialAdverts::ShowAdIfPossible() {}

void InterstitialAdverts::ShowAdWithVariant(const std::string&, bool) {}

void InterstitialAdverts::CacheAdWithVariant(const std::string&) {}

bool InterstitialAdverts::IsAdCached(const std::string&) {
    return false;
}

void InterstitialAdverts::ShowCachedAdWithVariant(const std::string&) {}

bool InterstitialAdverts::IsAdVisible() const {
    return false;
}

void InterstitialAdverts::BlockAllAds() {}

void InterstitialAdverts::UnlockAllAds() {}

void InterstitialAdverts::ResetAdsDelay() {}

void InterstitialAdverts::BlockAdsAfterBuyingInapp() {
    preferences.SetInt("PM_BLOCK_ADS_AFTER_INAPP", 1);
}

bool InterstitialAdverts::IsShowingAdsPossible(PMFunctionality, bool, bool, bool) {
    return false;
}

} // namespace PM
