/*
 * Turns the events of the cross-promotion mechanism and of the video player into the provider
 * events that the advert networks share. InitializeOnStart must run before anything is shown or an
 * interstitial is cached, as those calls go through the mechanism handle it sets. Requests go down
 * to interstitials, strips or videos; their outcomes come back through the handlers of
 * FollowMechanism and FollowVideos. The flags isAdShow, isBannerShowed and isVideoOnScreen join
 * the two directions: a show sets its flag and an ending clears it.
 */
#include "pluginmanager/crosspromo/PMCrossPromoProvider.h"

#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/CrossPromoAdsManager.h"
#include "pluginmanager/crosspromo/CrossPromoInterstitials.h"
#include "pluginmanager/crosspromo/CrossPromoStrips.h"
#include "pluginmanager/crosspromo/CrossPromoVideos.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/services/AppsFlyerReporter.h"
#include "pluginmanager/services/PMAdTracker.h"

namespace PM {

using namespace engine;

DESCRIBE(PMCrossPromoProvider) {
    c.Base<IProvider>();
}

namespace {

const std::string location = "DEFAULT"; // of all that the networks' turns bring
const std::string ownTag = "AA";

} // namespace

void PMCrossPromoProvider::Initialize(Handle<SceneObject>, const Texts&) {
    PMLogger::Info("There is NO PM Cross Promo Provider Initialization in this method");
}

void PMCrossPromoProvider::InitializeOnStart(Handle<SceneObject> parent) {
    PMLogger::Info("Start PM Cross Promo Provider Initialization");
    PlaceBelow(parent);
    // The mechanism is started before Instance is asked for it, and the handle must be set before
    // FollowMechanism dereferences it. The parent must not be null, since the video player is
    // created below it.
    PMCrossPromoMechanism::StartCrossPromoMechanism(&Object());
    mechanism = PMCrossPromoMechanism::Instance();
    FollowMechanism();
    FollowVideos(*parent->CreateChild("CrossPromoAdsManager")->Add<CrossPromoAdsManager>());
    PMLogger::Info("End PM Cross Promo Provider Initialization");
}

void PMCrossPromoProvider::FollowMechanism() {
    CrossPromoInterstitials& interstitials = *mechanism->interstitials;
    interstitials.TouchesDisableEvent.Add(this, [this] { touches.Disable(); });
    interstitials.InterstitialFinishedEvent.Add(this, [this](const auto&) { EndInterstitial(EndOfAdEvent); });
    interstitials.InterstitialFailEvent.Add(this, [this](const auto&) { EndInterstitial(AdFailEvent); });
    CrossPromoStrips& strips = *mechanism->strips;
    strips.BannerClickedEvent.Add(this, [this](const auto&) { ClickOnBannerEvent.Raise("CP"); });
    strips.BannerHideEvent.Add(this, [this](const auto&) { EndBanner(BannerHideEvent); });
    strips.BannerFailEvent.Add(this, [this](const auto&) { EndBanner(BannerIsNotShownEvent); });
    mechanism->videos->CacheSuccessEvent.Add(this, [this](const auto&) {
        PMLogger::Info("PM Cross Promo video load succes");
        // One load serves one showing: ShowVideoForCoin sets the flag back to false, and only this
        // event raises it again.
        isVideoAvailable = true;
        VideoCachedSuccessfulEvent.Raise(ownTag);
    });
    // Only the first success counts, as the handler ends its own subscription; afterwards
    // EndInterstitial keeps the cache filled.
    firstDocument = mechanism->CrossPromoInitSuccessEvent.Add([this] {
        firstDocument.End();
        KeepOneCached();
    });
}

void PMCrossPromoProvider::FollowVideos(CrossPromoAdsManager& player) {
    player.VideoClickEvent.Add(this, &PMCrossPromoProvider::OnVideoClick);
    player.VideoSuccessEvent.Add(this, &PMCrossPromoProvider::OnVideoSeen);
    player.VideoCloseEvent.Add(this, [this] {
        PMLogger::Info("PMCrossPromoProvider :: VideoClose");
        OnVideoSeen();
    });
    player.VideoCanceledEvent.Add(this, [this] {
        PMLogger::Info("PMCrossPromoProvider :: StreamingCanceled");
        if (EndVideo()) VideoWatchingCancelledEvent.Raise();
    });
    player.VideoFailEvent.Add(this, [this] {
        PMLogger::Info("PMCrossPromoProvider :: StreamingFailed");
        if (EndVideo()) FailWhileWatchingVideoEvent.Raise();
    });
}

// The function is taken by value, so the suspended routine owns its copy; a reference to the
// caller's temporary lambda would dangle by the end of the frame.
Routine PMCrossPromoProvider::AtEndOfFrame(std::function<void()> tell) {
    co_await EndOfFrame();
    tell();
}

bool PMCrossPromoProvider::ShowAd(const std::string&) {
    // Set first, so that an ending raised within the call still clears it. A failure is not
    // answered here but comes as AdFailEvent.
    isAdShow = true;
    mechanism->interstitials->ShowInterstitial(location, false);
    return true;
}

// The flag falls at once, but touches and the outcome wait for the end of the frame. KeepOneCached
// does not wait, so the refill is asked for before listeners hear of the ending.
void PMCrossPromoProvider::EndInterstitial(Event<>& outcome) {
    isAdShow = false;
    Start(AtEndOfFrame([this, &outcome] {
        touches.Enable();
        outcome.Raise();
    }));
    KeepOneCached();
}

void PMCrossPromoProvider::KeepOneCached() {
    CacheInterstitial("auto");
}

void PMCrossPromoProvider::CacheInterstitial(const std::string& variant) {
    if (!IsInterstitialCached()) mechanism->interstitials->cache->Cache(location, variant);
}

bool PMCrossPromoProvider::IsInterstitialCached() {
    return mechanism->interstitials->cache->Find(location) != nullptr;
}

bool PMCrossPromoProvider::ShowBanner(BannerPosition) {
    isBannerShowed = true;
    mechanism->strips->ShowBanner(location);
    return true;
}

bool PMCrossPromoProvider::HideBanner() {
    // The flag stays true until BannerHideEvent reaches EndBanner.
    if (isBannerShowed) mechanism->strips->HideBanner();
    return true;
}

void PMCrossPromoProvider::EndBanner(Event<>& outcome) {
    isBannerShowed = false;
    Start(AtEndOfFrame([&outcome] { outcome.Raise(); }));
}

void PMCrossPromoProvider::CacheVideo(const std::string&) {
    PMLogger::Info("PM Cross Promo video load fail");
    VideoCachedFailEvent.Raise(ownTag);
}

void PMCrossPromoProvider::ShowVideoForCoin(const std::string& variant) {
    PMLogger::Info("PMCrossPromoProvider : show video");
    // A request during a running video ends in VideoCachedFailEvent and leaves that video and its
    // reward untouched.
    if (isVideoOnScreen) return CacheVideo(variant);
    if (!std::exchange(isVideoAvailable, false)) return FailWhileWatchingVideoEvent.Raise();
    FalseBackFromBackgroundEvent.Raise();
    lastVideoVariant = variant;
    // Set before Show, because an ending that came within that call would otherwise bring no
    // reward.
    isVideoOnScreen = true;
    PMAdTracker::Instance()->TrackDisplay(ownTag, PMAdType::Video, mechanism->videos->AppId(), variant, "");
    PMLogger::Info("PM Cross Promo video display");
    VideoDisplayEvent.Raise(ownTag);
    touches.Disable();
    mechanism->videos->Show();
}

// It counts as watched.
void PMCrossPromoProvider::OnVideoClick() {
    PMLogger::Info("PMCrossPromoProvider :: VideoClickHandler");
    std::string appId = mechanism->videos->AppId();
    PMAdTracker::Instance()->TrackClick(ownTag, PMAdType::Video, appId, lastVideoVariant, "");
    AppsFlyerReporter::OpenStoreAndReport(appId, "af_cross_promotion", "video", "crosspromo_video");
    VideoClickEvent.Raise(ownTag);
    OnVideoSeen();
}

void PMCrossPromoProvider::OnVideoSeen() {
    if (EndVideo()) VideoWatchedWithSuccessEvent.Raise(1);
}

// The video of the start brings no reward.
bool PMCrossPromoProvider::EndVideo() {
    // Read before EndFirstAd touches that state. The exchange lets one video answer true once at
    // most: a click followed by a close gives true, then false, so the reward is not raised twice.
    bool isFirst = PMCrossPromoMechanism::FirstInterstitialOn();
    PMCrossPromoMechanism::EndFirstAd(false);
    touches.Enable();
    return std::exchange(isVideoOnScreen, false) && !isFirst;
}

} // namespace PM
