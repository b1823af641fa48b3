/*
 * Passes the game's advert calls on to PluginManager. Starting and ending concern the interstitial
 * and the video alone, while the blocking, background and user settings go straight to
 * PluginManager's static calls.
 */
#include "pluginmanager/bridges/Ads.h"

#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

void Ads::Initialize() {
    interstitial.Initialize();
    video.Initialize();
}

void Ads::Deinitialize() {
    interstitial.Deinitialize();
    video.Deinitialize();
}

bool Ads::IsBackgroundAdActive() const {
    return PluginManager::IsBackgroundAdActive();
}

void Ads::SetIsBackgroundAdActive(bool isActive) {
    PluginManager::SetIsBackgroundAdActive(isActive);
}

void Ads::BlockAdsAfterInapp() {
    PluginManager::BlockAdsAfterBuyingInapp();
}

void Ads::SetAreBlocked(bool areBlocked) {
    // True blocks, false unlocks.
    areBlocked ? PluginManager::BlockAllAds() : PluginManager::UnlockAllAds();
}

void Ads::SetUserId(const std::string& userId) {
    PluginManager::SetUserId(userId);
}

} // namespace PM::CoreModule
