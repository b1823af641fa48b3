/*
 * Shows the mechanism's interstitial videos to the plug-in manager as one more source of
 * interstitials. Initialize has to come first: it builds the player, links the player's events to
 * the provider's own and fetches the store of videos. From then on CacheInterstitial leads to
 * OnCached, which sets the flag that ShowAd uses up, and the player's events lead through OnClick
 * or straight to End. Touches are off from ShowAd until End.
 */
#include "pluginmanager/crosspromo/PMCrossPromoIVProvider.h"

#include "engine/base/Text.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/CrossPromoInterstitialVideoAdsManager.h"
#include "pluginmanager/crosspromo/CrossPromoVideos.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/services/AppsFlyerReporter.h"
#include "pluginmanager/services/PMAdTracker.h"

namespace PM {

using namespace engine;

DESCRIBE(PMCrossPromoIVProvider) {
    c.Base<IProvider>();
}

namespace {

const std::string itsTag = "AAV";

} // namespace

void PMCrossPromoIVProvider::Initialize(Handle<SceneObject>, const Texts&) {
    PMLogger::Info("PM CRROSSPROMO IV PROVIDER INIT");
    Ref<SceneObject> object = SceneObject::Build("CrossPromoInterstitialVideoAdsManager");
    object->KeepForGood(); // the player finds it by its name, whatever happens to the scenes
    Handle<CrossPromoInterstitialVideoAdsManager> player =
        object->Add<CrossPromoInterstitialVideoAdsManager>();
    player->InterstitialVideoClickEvent.Add(this, &PMCrossPromoIVProvider::OnClick);
    // Success, close and cancel all count as one regular end; only a failure is told apart,
    // through AdFailEvent.
    for (Event<>* ended : {&player->InterstitialVideoSuccessEvent, &player->InterstitialVideoCloseEvent,
                           &player->InterstitialVideoCanceledEvent})
        ended->Add(this, [this] { End(EndOfAdEvent); });
    player->InterstitialVideoFailEvent.Add(this, [this] { End(AdFailEvent); });

    // StartCrossPromoMechanism must have run before this, since it creates the interstitialVideos
    // taken here.
    videos = PMCrossPromoMechanism::Instance()->interstitialVideos;
    videos->CacheSuccessEvent.Add(this, [this](const std::string&) { OnCached(true); });
    videos->CacheFailEvent.Add(this, [this](const std::string&) { OnCached(false); });
}

void PMCrossPromoIVProvider::CacheInterstitial(const std::string& variant) {
    PMLogger::Info("PM CRROSSPROMO IV LOAD INTERSTITIAL");
    // Only the word FALSE, in upper or lower case, turns the videos off; a missing value or "no"
    // leaves them on. When off, the caller still gets its answer, as a failed load.
    bool isOff =
        EqualsIgnoringCase(PluginManager::GetParameter("PM_CROSS_PROMO_INTERSTITIAL_VIDEOS"), "FALSE");
    isOff ? OnCached(false) : videos->Cache("DEFAULT", variant);
}

void PMCrossPromoIVProvider::OnCached(bool isLoaded) {
    PMLogger::Info(isLoaded ? "PM CRROSSPROMO IV INTERSTITIAL LOAD SUCCESS"
                            : "PM CRROSSPROMO IV INTERSTITIAL LOAD FAIL");
    // Set before the event goes out, so that a listener that calls ShowAd at once finds the video
    // ready.
    interstitialLoaded = isLoaded;
    (isLoaded ? InterstitialCachedSuccessfulEvent : InterstitialCachedFailEvent).Raise(itsTag);
}

bool PMCrossPromoIVProvider::ShowAd(const std::string& variant) {
    // One load pays for one showing: the flag is taken here, and a second call returns false until
    // OnCached(true) comes again.
    if (!std::exchange(interstitialLoaded, false)) return false;
    PMLogger::Info("PM CRROSSPROMO IV SHOW INTERSTITIAL");
    InterstitialDisplayEvent.Raise(itsTag);
    FalseBackFromBackgroundEvent.Raise();
    // The click event carries no variant, so OnClick reads it from here.
    lastInterstitialVariant = variant;
    touches.Disable();
    videos->Show();
    return true;
}

void PMCrossPromoIVProvider::OnClick() {
    PMLogger::Info("PM CRROSSPROMO IV INTERSTITIAL CLICK");
    std::string appId = videos->AppId();
    PMAdTracker::Instance()->TrackClick("AA", PMAdType::Interstitial, appId, lastInterstitialVariant, "");
    AppsFlyerReporter::OpenStoreAndReport(appId, "af_cross_promotion", "intesrtitialVideo",
                                          "crosspromo_intesrtitialVideo");
    InterstitialClickedEvent.Raise(itsTag);
    // A click ends the advert as well, which also gives the touches back.
    End(EndOfAdEvent);
}

// Counterpart of ShowAd. Listeners of the outcome run while touches are still off; they come back
// on only afterwards.
void PMCrossPromoIVProvider::End(Event<>& outcome) {
    PMLogger::Info("PM CRROSSPROMO IV INTERSTITIAL CLOSED");
    outcome.Raise();
    touches.Enable();
}

} // namespace PM
