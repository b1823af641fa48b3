/*
 * Forwards a game's requests for adverts to the parts of the platform manager: interstitials and
 * their cache, other adverts, sessions and icons. The manager is looked up on each request and
 * nothing is stored here, so without one a command is dropped and a question gets a default such
 * as false or 0. Requests about icons pass further checks first, and these are stricter for
 * showing than for hiding.
 */
#include "pluginmanager/api/AdvertsApi.h"

#include "engine/base/Clock.h"
#include "engine/base/Culture.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/platform/AdvertGate.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/InterstitialCache.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/OtherAdverts.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/Sessions.h"

namespace PM {

using namespace engine;

namespace {

// The handle is empty while there is no manager, so callers test it before use. As it is not kept,
// a manager that appears later is found by the next call.
Handle<PlatformPluginManager> Platform() {
    return PlatformPluginManager::Instance();
}

using Icons = Handle<PMInteractiveIconsManager>;

// Either switch alone is enough to forbid icons: a stored number of 0, or a remote parameter that
// says TRUE in any mix of cases.
bool DoesServerForbidIcons() {
    // A number that was never stored counts as 1, so a fresh installation is not barred by it.
    return preferences.GetInt("HAVE_XML_FROM_SERVER", 1) == 0 ||
           EqualsIgnoringCase(PluginManager::GetRemoteParameter("PM_INTERACTIVE_ICON_KILL"), "TRUE");
}

// What hides icons of promoted games; none where there may be no icons.
Icons IconsToHide() {
    // There is no wait for new players here, unlike in IconsToShow: icons can be taken away at a
    // moment when new ones would be refused.
    Handle<PlatformPluginManager> platform = Platform();
    bool isPossible = platform && !DoesServerForbidIcons() &&
                      PluginManager::IsFunctionalityEnable(PMFunctionality::InteractiveIcons);
    // The manager's own handle may be empty too, so callers have to test the result even when all
    // the checks passed.
    return isPossible ? platform->interactiveIcons : nullptr;
}

// What shows them; none also in the first moments of a new player.
Icons IconsToShow() {
    Handle<PlatformPluginManager> platform = Platform();
    // The manager is tested first because the steps below reach through it. This refusal is
    // silent, while the next two leave a line in the log.
    if (!platform || DoesServerForbidIcons()) return nullptr;
    if (!PluginManager::IsFunctionalityEnable(PMFunctionality::InteractiveIcons)) {
        PMLogger::Info("Can't show Interactive Icon, functionality disabled!");
        return nullptr;
    }
    // On a first launch, icons wait until the running time reaches the configured one: with a
    // limit of 30, a call at 12 gets nothing and a call at 30 passes. Later launches skip the
    // wait.
    if (platform->IsFirstLaunch() && Clock::RealTime() < platform->mainParameters->TimeOfLaunch()) {
        PMLogger::Info("CAN'T SHOW INTERACTIVE ICON, first launch");
        return nullptr;
    }
    return platform->interactiveIcons;
}

} // namespace

void AdvertsApi::ShowAdIfPossible() {
    if (Handle<PlatformPluginManager> platform = Platform()) platform->interstitials->ShowAdIfPossible();
}

void AdvertsApi::ShowAdWithVariant(AdVariant variant) {
    // The enum's value is the index, so the names must stand in the order of AdVariant: 0 gives
    // STANDARD and 2 gives MAIN_MENU. A new value needs its name here, or the index runs past the
    // end.
    constexpr std::array names{"STANDARD", "BACKGROUND", "MAIN_MENU"};
    // The name becomes a string and selects the overload below, with `alwaysShow` left at false.
    ShowAdWithVariant(names[std::size_t(variant)]);
}

void AdvertsApi::ShowAdWithVariant(const std::string& variant, bool alwaysShow) {
    // Upper case makes "main_menu" and "MAIN_MENU" the same request. The calls for cached adverts
    // below pass the variant on as it was written.
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interstitials->ShowAdWithVariant(Culture().Upper(variant), alwaysShow);
}

bool AdvertsApi::IsAdCached(const std::string& variant) {
    Handle<PlatformPluginManager> platform = Platform();
    return platform && platform->interstitialCache->IsAdCached(variant);
}

void AdvertsApi::CacheAdWithVariant(const std::string& variant) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->interstitialCache->CacheAdWithVariant(variant);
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
    // The manager is only tested for, as the gate is called without an object. A purchase told
    // before the manager exists is not passed on.
    if (Platform()) AdvertGate::BlockAdsAfterBuyingInapp();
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
    // DEFAULT travels as an ordinary variant name; nothing here treats it specially.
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
    // The page is shown by the interstitials, although its games are counted by the other adverts
    // below.
    if (Handle<PlatformPluginManager> platform = Platform()) platform->interstitials->ShowMoreGames();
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
    // The three overloads end in the same call. This one leaves `ignoreBlockAllAds` false and the
    // placement empty.
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->otherAdverts->ShowVideoForCoin(variant, false, "");
}

void AdvertsApi::ShowVideoForCoin(const std::string& variant, const std::string& placement) {
    if (Handle<PlatformPluginManager> platform = Platform())
        platform->otherAdverts->ShowVideoForCoin(variant, false, placement);
}

// Only this overload lets the caller choose `ignoreBlockAllAds`; it has no placement to give, so
// an empty text goes along.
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
    // A refused request is dropped, not queued: a place registered during the wait of a first
    // launch has to be registered again later.
    if (Icons icons = IconsToShow()) icons->RegisterIconPlace(x, y, iconSize);
}

void AdvertsApi::RegisterSceneInteractiveIcon(int iconId) {
    if (Icons icons = IconsToShow()) icons->RegisterSceneInteractiveIcon(iconId);
}

void AdvertsApi::UnregisterInteractiveIconPlace(int x, int y, float secondsToHide) {
    // While icons are forbidden or their functionality is off, IconsToHide gives nothing and the
    // request ends here.
    if (Icons icons = IconsToHide()) icons->UnregisterIconPlace(x, y, secondsToHide);
}

void AdvertsApi::UnregisterSceneInteractiveIcon(int iconId, float secondsToHide) {
    if (Icons icons = IconsToHide()) icons->UnregisterSceneInteractiveIcon(iconId, secondsToHide);
}

void AdvertsApi::UnregisterAllInteractiveIconPlaces(float secondsToHide) {
    if (Icons icons = IconsToHide()) icons->UnregisterAllIconPlaces(secondsToHide);
}

void AdvertsApi::UnregisterAllInteractiveIcons(float secondsToHide) {
    // A second name for the call above, with no separate step for the icons of a scene.
    UnregisterAllInteractiveIconPlaces(secondsToHide);
}

int AdvertsApi::GetAvailableIconsCount() {
    Handle<PlatformPluginManager> platform = Platform();
    // The switches and the first launch are not asked about, so a count above 0 does not promise
    // that a registration will be accepted now.
    return platform && platform->interactiveIcons ? platform->interactiveIcons->GetAvailableIconsCount() : 0;
}

} // namespace PM
