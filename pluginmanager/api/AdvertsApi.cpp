#include "pluginmanager/api/AdvertsApi.h"

#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/OtherAdverts.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/Sessions.h"

namespace PM {

using namespace engine;

namespace {

Handle<PlatformPluginManager> Platform() {
    return PlatformPluginManager::Instance();
}

} // namespace

void AdvertsApi::ShowAdIfPossible() {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->interstitials->ShowAdIfPossible();
}

void AdvertsApi::ShowAdWithVariant(AdVariant variant) {
    constexpr std::array names{"STANDARD", "BACKGROUND", "MAIN_MENU"};
    ShowAdWithVariant(names[std::size_t(variant)]);
}

void AdvertsApi::ShowAdWithVariant(const std::string& variant, bool alwaysShow) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interstitials->ShowAdWithVariant(variant, alwaysShow);
}

bool AdvertsApi::IsAdCached(const std::string& variant) {
    Handle<PlatformPluginManager> platform = Platform();
    return platform && platform->interstitials->IsAdCached(variant);
}

void AdvertsApi::CacheAdWithVariant(const std::string& variant) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interstitials->CacheAdWithVariant(variant);
}

void AdvertsApi::ShowCachedAdWithVariant(const std::string& variant) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interstitials->ShowCachedAdWithVariant(variant);
}

void AdvertsApi::BlockAllAds() {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->interstitials->BlockAllAds();
}

void AdvertsApi::UnlockAllAds() {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->interstitials->UnlockAllAds();
}

void AdvertsApi::ResetAdsDelay() {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->interstitials->ResetAdsDelay();
}

void AdvertsApi::BlockAdsAfterBuyingInapp() {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interstitials->BlockAdsAfterBuyingInapp();
}

void AdvertsApi::SetInGameplay(bool inGameplay) {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->sessions->SetInGameplay(inGameplay);
}

void AdvertsApi::SetGameState(PM::GameState state) {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->sessions->SetGameState(state);
}

PM::GameState AdvertsApi::GetGameState() {
    Handle<PlatformPluginManager> platform = Platform();
    return platform ? platform->sessions->GetGameState() : PM::GameState::MainMenu;
}

void AdvertsApi::ShowBanner(BannerPosition position) {
    ShowBannerWithVariant("DEFAULT", position);
}

void AdvertsApi::ShowBannerWithVariant(const std::string& variant, BannerPosition position) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->otherAdverts->ShowBannerWithVariant(variant, position);
}

void AdvertsApi::HideBanner() {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->otherAdverts->HideBanner();
}

void AdvertsApi::ShowScreenAd() {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->otherAdverts->ShowScreenAd();
}

void AdvertsApi::HideScreenAd() {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->otherAdverts->HideScreenAd();
}

void AdvertsApi::ShowMoreGames() {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->otherAdverts->ShowMoreGames();
}

int AdvertsApi::CountMoreGames() {
    Handle<PlatformPluginManager> platform = Platform();
    return platform ? platform->otherAdverts->CountMoreGames() : 0;
}

bool AdvertsApi::IsAnyVideoAdAvailable(const std::string& variant, bool isVideoCaching) {
    Handle<PlatformPluginManager> platform = Platform();
    return platform && platform->otherAdverts->IsAnyVideoAdAvailable(variant, isVideoCaching);
}

void AdvertsApi::ShowVideoForCoin(const std::string& variant) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->otherAdverts->ShowVideoForCoin(variant, false, "");
}

void AdvertsApi::ShowVideoForCoin(const std::string& variant, const std::string& placement) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->otherAdverts->ShowVideoForCoin(variant, false, placement);
}

void AdvertsApi::ShowVideoForCoin(const std::string& variant, Flag ignoreBlockAllAds) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->otherAdverts->ShowVideoForCoin(variant, ignoreBlockAllAds, "");
}

void AdvertsApi::CacheVideo(const std::string& variant) {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->otherAdverts->CacheVideo(variant);
}

void AdvertsApi::ShowOfferWall(const std::string& variant) {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->otherAdverts->ShowOfferWall(variant);
}

void AdvertsApi::GetOfferWallPoints(const std::string& variant) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->otherAdverts->GetOfferWallPoints(variant);
}

void AdvertsApi::RegisterInteractiveIconPlace(int x, int y, int iconSize) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interactiveIcons->RegisterIconPlace(x, y, iconSize);
}

void AdvertsApi::RegisterSceneInteractiveIcon(int iconId) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interactiveIcons->RegisterSceneInteractiveIcon(iconId);
}

void AdvertsApi::UnregisterInteractiveIconPlace(int x, int y, float secondsToHide) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interactiveIcons->UnregisterIconPlace(x, y, secondsToHide);
}

void AdvertsApi::UnregisterSceneInteractiveIcon(int iconId, float secondsToHide) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interactiveIcons->UnregisterSceneInteractiveIcon(iconId, secondsToHide);
}

void AdvertsApi::UnregisterAllInteractiveIconPlaces(float secondsToHide) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interactiveIcons->UnregisterAllIconPlaces(secondsToHide);
}

void AdvertsApi::UnregisterAllInteractiveIcons(float secondsToHide) {
    UnregisterAllInteractiveIconPlaces(secondsToHide);
}

int AdvertsApi::GetAvailableIconsCount() {
    Handle<PlatformPluginManager> platform = Platform();
    return platform ? platform->interactiveIcons->GetAvailableIconsCount() : 0;
}

} // namespace PM
