/*
 * Drives the mediation network for interstitials, rewarded videos and a banner strip. Initialize
 * passes on segment and consent and subscribes to the network's events before StartNetwork, which
 * may have to wait until SetUserId brings an id. Interstitials and the strip are loaded on
 * request: a flag and an AwaitedReply stay open until the answer, and both hold back a second
 * load. For videos the reward and the closing come as separate events, and EndVideo makes one
 * outcome of them.
 */
#include "pluginmanager/ads/IronSourceProvider.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "framework/core/Core.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/ads/RevenueReports.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/common/DeviceInfo.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Version.h"
#include "pluginmanager/partners/Mediation.h"
#include "pluginmanager/partners/SocialNetwork.h"
#include "pluginmanager/services/AdImpressionTracker.h"
#include "pluginmanager/services/FacebookProvider.h"

namespace PM {

using namespace engine;
using namespace Nembrio::Privacy;

namespace {

// Interstitial and video reports go out under this tag, impressions and clicks on the strip under
// mediationName.
const std::string mediationTag = "SS";
const std::string mediationName = "IronSource";
constexpr double rewardPatience = 1; // seconds of real time for a reward that comes after its video

} // namespace

DESCRIBE(IronSourceProvider) {
    c.Base<IProvider>();
}

partners::Mediation& IronSourceProvider::Network() {
    return Device::Get<partners::Mediation>();
}

void IronSourceProvider::Initialize(Handle<SceneObject> parent, const Texts& ids) {
    PMLogger::Info("START Init IronSource");
    PlaceBelow(parent);
    impressionTracker = Object().CreateChild("AdImpressionTracker")->Add<AdImpressionTracker>();
    impressionTracker->Initialize();
    SendSegment();
    // The social network mostly starts later.
    FacebookProvider::FacebookIsReady.Add(this, &IronSourceProvider::TellSocialNetwork);
    // SetConsent may have stored an answer earlier without telling anyone; here it reaches the
    // network, before the start.
    ChangeConsent(consent);
    if (PMLogger::Debug()) Network().SetAdaptersDebug(true);
    Network().SetClientSideCallbacks(true);
    Network().impressionSucceeded.Add(this, &IronSourceProvider::TrackRevenue);
    FollowInterstitials();
    FollowVideos();
    FollowBanner();
    // Kept even if the start has to wait, because SetUserId takes a key that isn't empty as the
    // sign that Initialize has run.
    appKey = ids.empty() ? "" : ids[0];
    if (!StartsWithUserId() || userId) StartNetwork();
    PMLogger::Info("END Init IronSource");
}

bool IronSourceProvider::StartsWithUserId() {
    return PluginManager::GetParameter("PM_CUSTOM_USER_ID") == "TRUE";
}

// When the parameter asks for a user id, userId must be set, as it is dereferenced here. Both
// callers see to that: Initialize checks it and SetUserId has just stored it. The id goes to the
// network before Start.
void IronSourceProvider::StartNetwork() {
    if (StartsWithUserId()) Network().SetUserId(*userId);
    whileCachingInterstitial = false; // what was asked for before gets no answer
    isNetworkStarted = true;
    Network().Start(appKey);
}

// Before Initialize the id is only stored. Afterwards, if the parameter asks for ids, each call
// starts the network with the new one, also when it already runs.
void IronSourceProvider::SetUserId(const std::string& id) {
    userId = id;
    if (!appKey.empty() && StartsWithUserId()) StartNetwork();
}

void IronSourceProvider::SendSegment() {
    // Added before the segment is sent, so that an answer to it is logged.
    Network().segmentReceived.Add(this, [](const std::string& segment) {
        LogInfo("IronSourceProvider :: onSegmentReceivedEvent :: " + segment);
    });
    const DeviceInfoData& device = DeviceInfo::GetDeviceInfoData();
    // The version goes out without dots: "1.2.3" would become "1dot2dot3".
    Network().SetSegment({{"ProcessorCores", engine::ToText(device.processorCores)},
                          {"RAMMemory", engine::ToText(device.systemMemorySize)},
                          {"DeviceOS", device.deviceOSShort},
                          {"PMSDKVersion", Replace(sdkVersion, ".", "dot")}});
}

// The field is set first because TellSocialNetwork reads it. The "do_not_sell" value is the
// reverse of the consent: true is sent as "false".
void IronSourceProvider::ChangeConsent(bool hasConsent) {
    consent = hasConsent;
    TellSocialNetwork();
    Network().SetConsent(hasConsent);
    Network().SetMetaData("do_not_sell", hasConsent ? "false" : "true");
}

void IronSourceProvider::TellSocialNetwork() {
    PMLogger::Info("IronSourceProvider :: SetFacebookConsent");
    auto& network = Device::Get<partners::SocialNetwork>();
    Ref<IConsentService> service = Core::GetService<IConsentService>();
    // Too early is no loss: FacebookIsReady calls this method again.
    if (!network.IsInitialized()) return;
    ConsentStatus status =
        service ? service->GetConsentStatus(ConsentType::AdvertisingIdentifier) : ConsentStatus::Unknown;
    // Without a service, or without an answer from the player, the tracking setting is left alone.
    // A known status other than Granted switches it off.
    if (status != ConsentStatus::Unknown) {
        bool isOn = status == ConsentStatus::Granted;
        network.SetAdvertiserTracking(isOn);
        PMLogger::Info([=] {
            return "IronSourceProvider :: SetFacebookConsent :: SetAdvertiserTrackingEnabled " +
                   std::string(isOn ? "TRUE" : "FALSE");
        });
    }
    if (consent && !Consents::AreStatisticsRefused()) network.SetDataProcessingOptions({}); // no limits
}

// It never keeps an advert back. Most players refuse, so it is told once for each refusal.
void IronSourceProvider::NoteMissingConsent() {
    bool isMissing = !Consents::Has(ConsentType::AdvertisingIdentifier);
    // Checks that find it missing, missing, given and missing log two lines, at the first and the
    // last.
    if (isMissing && !wasConsentMissing) LogInfo("Advertising identifier consent not granted!");
    wasConsentMissing = isMissing;
}

void IronSourceProvider::OnPaused(bool isPaused) {
    Network().ApplicationPaused(isPaused);
}

// The parameter holds back the impression tracker alone; RevenueReports gets the impression either
// way. It is read for each impression, not once at the start.
void IronSourceProvider::TrackRevenue(const partners::Impression& impression) {
    if (PluginManager::GetParameter("PMSDK_DISABLE_SENDING_IMPRESSION_DATA_IS") != "TRUE")
        impressionTracker->TrackImpression(impression.fields, mediationName, impression.revenue);
    RevenueReports::Send(impression);
}

// Interstitials

void IronSourceProvider::FollowInterstitials() {
    partners::Mediation& network = Network();
    network.interstitialReady.Add(this, [this] {
        PMLogger::Info("IronSourceProvider :: OnInterstitialAdReady");
        // The request is closed before the report goes out, so a listener that asks for another
        // load from there isn't turned away by LoadInterstitial.
        whileCachingInterstitial = false;
        interstitialReply.End();
        ReportCached(mediationTag);
    });
    network.interstitialLoadFailed.Add(this, [this](const std::string& why) {
        PMLogger::Info([&] { return "IronSourceProvider :: OnInterstitialAdLoadFailed :: " + why; });
        InterstitialNotLoaded();
    });
    network.interstitialOpened.Add(this, [this] {
        PMLogger::Info("IronSourceProvider :: OnInterstitialAdOpened");
        ReportDisplay(mediationTag);
    });
    network.interstitialShowSucceeded.Add(
        this, [] { PMLogger::Info("IronSourceProvider :: OnInterstitialAdShowSucceeded"); });
    network.interstitialClicked.Add(this, [this] {
        PMLogger::Info("IronSourceProvider :: OnInterstitialAdClicked");
        ReportClick(mediationTag);
    });
    network.interstitialClosed.Add(this, [this] {
        PMLogger::Info("IronSourceProvider :: OnInterstitialAdClosed");
        // The flag is lowered before the event, so a listener can show the next advert at once.
        // Closing and a failed show share it: whichever comes first ends the advert, and the other
        // then raises nothing.
        if (std::exchange(isAdShow, false)) EndOfAdEvent.Raise();
    });
    network.interstitialShowFailed.Add(this, [this](const std::string& why) {
        PMLogger::Info([&] { return "IronSourceProvider :: OnInterstitialAdShowFailed :: " + why; });
        if (std::exchange(isAdShow, false)) AdFailEvent.Raise();
    });
}

void IronSourceProvider::LoadInterstitial(const std::string& variant) {
    // A second request during a load is dropped without a report, so requests and answers stay in
    // step.
    if (whileCachingInterstitial) return;
    ReportRequest(mediationTag, variant);
    // Flag and reply are set before the network is called; an answer that came inside the call
    // would otherwise be overwritten and leave the flag up.
    whileCachingInterstitial = true;
    interstitialReply.Begin(*this, &IronSourceProvider::InterstitialNotLoaded);
    Network().LoadInterstitial();
}

// Ends a load for both ways it can fail: the network's own event and the awaited reply, which was
// given this method in LoadInterstitial.
void IronSourceProvider::InterstitialNotLoaded() {
    whileCachingInterstitial = false;
    interstitialReply.End();
    ReportNotCached(mediationTag);
}

// With an advert already on screen it answers true and starts nothing. With none ready it answers
// false, so the caller can go elsewhere, and begins a load for a later call.
bool IronSourceProvider::ShowAd(const std::string& variant) {
    NoteMissingConsent();
    if (isAdShow) return true;
    if (!Network().IsInterstitialReady()) {
        LoadInterstitial(variant);
        return false;
    }
    // Set before the call, so that a show that fails inside it finds the flag up and raises
    // AdFailEvent.
    isAdShow = true;
    Network().ShowInterstitial();
    return true;
}

bool IronSourceProvider::ShowAdWithLocation(const std::string& location) {
    NoteMissingConsent();
    if (isAdShow) return true;
    // A capped location counts as not ready. The location then takes the place of the variant in
    // the request report.
    if (Network().IsInterstitialCapped(location) || !Network().IsInterstitialReady()) {
        LoadInterstitial(location);
        return false;
    }
    isAdShow = true;
    Network().ShowInterstitial(location);
    return true;
}

void IronSourceProvider::CacheInterstitial(const std::string& variant) {
    if (!IsInterstitialCached()) LoadInterstitial(variant);
}

bool IronSourceProvider::IsInterstitialCached() {
    NoteMissingConsent();
    return Network().IsInterstitialReady();
}

// Videos

void IronSourceProvider::FollowVideos() {
    partners::Mediation& network = Network();
    network.videoAvailabilityChanged.Add(this, [this](bool isThere) {
        PMLogger::Info([=] {
            return "IronSourceProvider :: VideoAvailabilityChangedEvent :: " + engine::ToText(isThere);
        });
        isThere ? ReportVideoCached(mediationTag) : ReportVideoNotCached(mediationTag);
    });
    network.videoOpened.Add(this, [this] {
        PMLogger::Info("IronSourceProvider :: RewardedVideoAdOpenedEvent");
        ReportVideoDisplay(mediationTag);
    });
    network.videoStarted.Add(this, [] { PMLogger::Info("IronSourceProvider :: VideoStartEvent"); });
    network.videoEnded.Add(this, [] { PMLogger::Info("IronSourceProvider :: VideoEndEvent"); });
    network.videoRewarded.Add(this, [this](const std::string& reward) {
        PMLogger::Info([&] { return "IronSourceProvider :: RewardedVideoAdRewardedEvent :: " + reward; });
        // Only noted here; EndVideo turns it into the event once the video has closed.
        wasRewarded = true;
    });
    network.videoClosed.Add(this, [this] {
        PMLogger::Info("IronSourceProvider :: RewardedVideoAdClosedEvent");
        // The reward may follow the closing. With a patience of 1, a video closed at 10.0 and
        // rewarded at 10.4 is judged at 11.0 and counts as watched; judged at once it would count
        // as cancelled.
        AfterReal(rewardPatience, {this, &IronSourceProvider::EndVideo});
    });
    network.videoShowFailed.Add(this, [this](const std::string&) {
        PMLogger::Info("IronSourceProvider :: VideoFailEvent");
        // Without this, OnQuitting could still take the failed video for one whose outcome is
        // open.
        isVideoOn = false;
        FailVideo();
    });
}

// What was earned in the last moment is not lost.
void IronSourceProvider::OnQuitting() {
    // The wait after closing may not run out any more. isVideoOn keeps a reward that was already
    // told from being raised again, since wasRewarded stays up until the next video. A video
    // without a reward is not reported here.
    if (isVideoOn && wasRewarded) EndVideo();
}

// Called after the wait that follows closing, or from OnQuitting. The video is marked as over
// before either event is raised.
void IronSourceProvider::EndVideo() {
    isVideoOn = false;
    if (wasRewarded) {
        VideoWatchedWithSuccessEvent.Raise(1);
    } else {
        VideoWatchingCancelledEvent.Raise();
    }
}

// Goes through AfterReal with no delay instead of raising the event directly, as ShowVideo calls
// this while its own caller is still waiting for it to return.
void IronSourceProvider::FailVideo() {
    AfterReal(0, {this, [this] { FailWhileWatchingVideoEvent.Raise(); }});
}

bool IronSourceProvider::IsVideoAvailable() {
    NoteMissingConsent();
    bool isThere = Network().IsVideoAvailable();
    PMLogger::Info([=] { return "IronSourceProvider :: IsVideoAvailable " + engine::ToText(isThere); });
    return isThere;
}

bool IronSourceProvider::IsVideoAvailable(const std::string& placement) {
    NoteMissingConsent();
    bool isCapped = Network().IsVideoCapped(placement);
    PMLogger::Info([&] {
        return "IronSourceProvider :: IsVideoAvailable :: " + placement + " " + engine::ToText(isCapped);
    });
    return !isCapped && Network().IsVideoAvailable();
}

// There is nothing to request, as the network fetches videos without being asked; the call only
// takes note of the consent.
void IronSourceProvider::CacheVideo(const std::string&) {
    NoteMissingConsent();
}

void IronSourceProvider::CacheVideo(const std::string&, const std::string&) {
    NoteMissingConsent();
}

void IronSourceProvider::ShowVideoForCoin(const std::string& variant) {
    PMLogger::Info("IronSourceProvider :: ShowVideoForCoin");
    // The empty placement means that none was chosen.
    ShowVideo(variant, "", IsVideoAvailable());
}

void IronSourceProvider::ShowVideoForCoin(const std::string& variant, const std::string& placement) {
    PMLogger::Info([&] { return "IronSourceProvider :: ShowVideoForCoin :: " + placement; });
    ShowVideo(variant, placement, IsVideoAvailable(placement));
}

// Takes availability as an argument because the two callers ask in different ways: one for videos
// at large, the other also for the cap of the placement.
void IronSourceProvider::ShowVideo(const std::string& variant, const std::string& placement,
                                   bool isAvailable) {
    if (!isAvailable) {
        PMLogger::Info("IronSourceProvider :: showRewardedVideo FAIL");
        return FailVideo();
    }
    ReportVideoRequest(mediationTag, variant);
    FalseBackFromBackgroundEvent.Raise();
    // Reset before the network is called; the reward of the last video would otherwise count for
    // this one even if the player breaks it off.
    wasRewarded = false;
    isVideoOn = true;
    Network().ShowVideo(placement);
    PMLogger::Info("IronSourceProvider :: showRewardedVideo OK");
}

// The strip, which stays loaded once it is there

void IronSourceProvider::FollowBanner() {
    partners::Mediation& network = Network();
    network.stripLoaded.Add(this, &IronSourceProvider::BannerLoaded);
    network.stripLoadFailed.Add(this, [this](const std::string&) { BannerFailed(); });
    network.stripClicked.Add(this, [this] { ClickOnBannerEvent.Raise(mediationName); });
}

bool IronSourceProvider::ShowBanner(BannerPosition) {
    NoteMissingConsent();
    if (!isNetworkStarted || isBannerCaching) return false;
    shouldHideBanner = false;
    // A strip that is loaded but hidden only has to be displayed again, without a new request.
    if (isBannerCached) {
        isBannerVisible = true;
        Network().DisplayStrip();
    } else {
        isBannerCaching = true;
        bannerReply.Begin(*this, &IronSourceProvider::BannerFailed);
        Network().LoadStrip(partners::StripSize::Standard, partners::StripPlace::BottomCenter);
    }
    // True means that the request was taken, not that a strip is visible. A later failure comes as
    // BannerIsNotShownEvent.
    return true;
}

bool IronSourceProvider::HideBanner() {
    if (isBannerCaching) {
        // A strip that is still loading can't be hidden yet, so the wish is kept for BannerLoaded.
        shouldHideBanner = true;
    } else if (isBannerCached) {
        Hide();
    }
    return true;
}

// The strip is hidden, not destroyed: isBannerCached stays up, and the next ShowBanner takes the
// short way. BannerHideEvent goes through AfterReal, not straight out of this call.
void IronSourceProvider::Hide() {
    isBannerVisible = false;
    Network().HideStrip();
    AfterReal(0, {this, [this] {
                      PMLogger::Info("IronSourceProvider OnBannerHide");
                      BannerHideEvent.Raise();
                  }});
}

void IronSourceProvider::BannerLoaded() {
    bannerReply.End();
    isBannerVisible = isBannerCached = true;
    isBannerCaching = false;
    // Show, then hide during the load, then loaded: the strip counts as visible for a moment, and
    // Hide lowers that again and reports it. The exchange clears the wish, so it holds for this
    // load only.
    if (std::exchange(shouldHideBanner, false)) Hide();
}

// Takes a failed load as well as a reply that was given up. The strip is destroyed and all four
// flags go down before the event, so the next ShowBanner begins with a fresh load.
void IronSourceProvider::BannerFailed() {
    bannerReply.End();
    Network().DestroyStrip();
    isBannerVisible = isBannerCached = shouldHideBanner = isBannerCaching = false;
    BannerIsNotShownEvent.Raise();
}

} // namespace PM
