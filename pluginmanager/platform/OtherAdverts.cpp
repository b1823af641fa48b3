/*
 * Passes requests for banners, the cross promotion screen advert, more games, videos and offer
 * walls on to the mechanisms that serve them. Videos, offer walls and the count of more games
 * first ask the advert gate, and a refused video or offer wall is answered with its failure event.
 * The screen advert waits until cross promotion is initialized. Caching of videos runs as one
 * repeating routine for each variant.
 */
#include "pluginmanager/platform/OtherAdverts.h"

#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMFreePointsEarning.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/crosspromo/CrossPromoStrips.h"
#include "pluginmanager/crosspromo/OlvexMoreGamesWindowManager.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/platform/AdvertGate.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

using namespace engine;

DESCRIBE(OtherAdverts) {
    c.Base<Component>();
}

namespace {

// Spares callers a null check: without an advert they get one named "Empty".
SharedAd OrEmpty(SharedAd ad) {
    return ad ? ad : std::make_shared<Ad>("Empty");
}

} // namespace

SharedAd OtherAdverts::LastBanner() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return OrEmpty(platform ? platform->bannersMechanism->GetActualBanner() : nullptr);
}

SharedAd OtherAdverts::LastVideo() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return OrEmpty(platform ? platform->freePoints->GetActualVideo() : nullptr);
}

PlatformPluginManager& OtherAdverts::Platform() const {
    return *Get<PlatformPluginManager>();
}

void OtherAdverts::ShowBannerWithVariant(const std::string& variant, BannerPosition position) {
    Consents::NoteMissing();
    Platform().bannersMechanism->ShowBannerWithVariant(variant, position);
}

void OtherAdverts::HideBanner() {
    Platform().bannersMechanism->HideBanner();
}

void OtherAdverts::ShowScreenAd() {
    Consents::NoteMissing();
    SwitchScreenAd(true);
}

void OtherAdverts::HideScreenAd() {
    SwitchScreenAd(false);
}

void OtherAdverts::SwitchScreenAd(bool isOn) {
    Handle<PMCrossPromoMechanism> mechanism = PMCrossPromoMechanism::Instance();
    if (!mechanism) return;
    if (!PMCrossPromoMechanism::IsAfterInitialization()) {
        // Comes back to this same method with the wish it was called with, and then passes the
        // check above.
        campaignsKnown = mechanism->CrossPromoAfterInitEvent.Add([this, isOn] { SwitchScreenAd(isOn); });
        return;
    }
    // Reached directly or from the event. A wait left standing could later switch the advert back
    // to an older wish.
    campaignsKnown.End();
    if (isOn)
        mechanism->strips->ShowScreenAd("DEFAULT");
    else
        mechanism->strips->HideScreenAd();
}

int OtherAdverts::CountMoreGames() {
    if (!Platform().advertGate->IsShowingAdsPossible(PMFunctionality::MoreGames, true)) return 0;
    return OlvexMoreGamesWindowManager::Instance()->CountMoreGamesAppsToShow();
}

bool OtherAdverts::IsAnyVideoAdAvailable(const std::string& variant, bool isVideoCaching) {
    const MainParameters& parameters = *Platform().mainParameters;
    // Videos are held back only when both hold: the version is in review and the switch is off.
    // Outside of review the switch is not looked at here.
    bool isHeldBack = parameters.IsInReview() && !parameters.IsFunctionalityEnable(PMFunctionality::Videos);
    return !isHeldBack && Platform().freePoints->IsAnyVideoAdAvailable(variant, isVideoCaching);
}

void OtherAdverts::ShowVideoForCoin(const std::string& variant, bool ignoreBlockAllAds,
                                    const std::string& placement) {
    Consents::NoteMissing();
    if (Platform().advertGate->IsShowingAdsPossible(PMFunctionality::Videos, false, false,
                                                    ignoreBlockAllAds)) {
        Platform().bannersMechanism->HideBannerIfShowed();
        return Platform().freePoints->ShowVideoForCoin(variant, placement);
    }
    // Posted and not raised within the call. The banners may be gone by the time it runs, hence
    // the check. They are released before the game hears of the failure.
    Post([banners = Platform().bannersMechanism] {
        if (banners) banners->BannerCanBeShowed();
        PluginManager::FailWhileWatchingVideoEvent.Raise();
    });
}

void OtherAdverts::CacheVideo(const std::string& variant) {
    Consents::NoteMissing();
    // The first request for a variant creates an idle entry. While its routine runs further
    // requests add nothing; once it has ended a new request starts another.
    RunningRoutine& running = caching[variant];
    if (!running.IsRunning()) running = Start(CacheUntilThereIsOne(variant));
}

// Takes the variant by value, because the routine outlives the call that started it and a
// reference could dangle after the first pause.
Routine OtherAdverts::CacheUntilThereIsOne(std::string variant) {
    while (!IsAnyVideoAdAvailable(variant, true)) {
        // Read anew in each round, so a changed configuration takes effect while waiting. With 0
        // or less there is a single try.
        float pause = Platform().mainParameters->AutoCacheDelay();
        if (pause <= 0) co_return;
        co_await RealSeconds(pause);
    }
}

void OtherAdverts::ShowOfferWall(const std::string& variant) {
    if (Platform().advertGate->IsShowingAdsPossible(PMFunctionality::OfferWalls))
        Platform().freePoints->ShowOfferWall(variant);
    else
        PluginManager::FailWhileShowingOfferWallEvent.Raise();
}

// Does not ask the gate, so points can be fetched even when no wall may be shown.
void OtherAdverts::GetOfferWallPoints(const std::string& variant) {
    Platform().freePoints->GetOfferWallPoints(variant);
}

} // namespace PM
