/*
 * Reports ad requests, displays, clicks and the install to a tracking server by plain GET
 * requests, and passes displays and clicks on to AppsFlyer. Initialize waits for the
 * PluginManager, then the player's data and the server address are set; each tracking call raises
 * its event, works out a repetition count and sends a URL built from that shared state. Nothing is
 * sent while no server address is known. Consent changes rebuild the player's part of the URL, and
 * configuration changes the server.
 */
#include "pluginmanager/services/PMAdTracker.h"

#include "engine/base/Culture.h"
#include "engine/base/Hash.h"
#include "engine/base/Number.h"
#include "engine/base/PercentEncoding.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "engine/net/Web.h"
#include "framework/core/Core.h"
#include "framework/plugins/consent/IConsentService.h"
#include "framework/plugins/firebase/IFirebaseService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/services/AppsFlyerProvider.h"
#include "pluginmanager/services/ConversionReporter.h"

#include <algorithm>
#include <array>

namespace PM {

using namespace engine;
using namespace Nembrio::Privacy;

namespace {

constexpr const char* installKey = "PM_AT_FIRST_START"; // 1 once the install was sent
// Kept in the preferences, so the count runs on across starts of the game.
constexpr const char* displaysKey = "pm_displayed_ads_count";
// Compared for equality with the count, so each is reported once as the count passes it.
constexpr std::array displayMilestones = {5, 10, 25, 50, 75, 100, 200};
const std::string crossPromotionTag = "AA";

// How the server calls each type.
std::string CodeOf(PMAdType type) {
    switch (type) {
    case PMAdType::Interstitial: return "in";
    case PMAdType::Banner: return "bn";
    case PMAdType::InteractiveIcon: return "ii";
    case PMAdType::Video: return "vi";
    case PMAdType::MoreGames: return "mg";
    }
    return "";
}

// How the attribution does; icons are not reported there.
std::string AttributedName(PMAdType type) {
    switch (type) {
    case PMAdType::Interstitial: return "interstitial";
    case PMAdType::Banner: return "banner";
    case PMAdType::Video: return "video";
    case PMAdType::MoreGames: return "moreGames";
    case PMAdType::InteractiveIcon: break;
    }
    return "";
}

PMImpressionType ImpressionTypeOf(PMAdType type) {
    // Video and MoreGames have no type of their own here and fall under All.
    switch (type) {
    case PMAdType::Interstitial: return PMImpressionType::CrossPromoInterstitial;
    case PMAdType::Banner: return PMImpressionType::CrossPromoBanner;
    case PMAdType::InteractiveIcon: return PMImpressionType::InteractiveIcon;
    default: return PMImpressionType::All;
    }
}

// Our own promotion counts by the promoted game, not by the provider.
bool IsCountedByApp(const std::string& provider, PMAdType type) {
    return type == PMAdType::InteractiveIcon || EqualsIgnoringCase(provider, crossPromotionTag);
}

std::string Field(const char* name, const std::string& value) {
    // Encoding the value keeps a & or = inside it from being read as another field. The name goes
    // in as it is, so it must be plain.
    return std::string("&") + name + "=" + PercentEncode(value);
}

Handle<PMAdTracker> startedTracker;

} // namespace

DESCRIBE(PMAdTracker) {
    c.Base<Component>();
}

PMAdTracker::PMAdTracker() = default;
PMAdTracker::~PMAdTracker() = default;

Handle<PMAdTracker> PMAdTracker::Instance() {
    return startedTracker;
}

void PMAdTracker::Initialize() {
    startedTracker = this;
    PMLogger::Info("PMAdTracker :: Initialize");
    if (PluginManager::IsPluginManagerReady()) return InitializeWhenPMIsReady();
    // Kept in a member so that InitializeWhenPMIsReady can end it and doesn't run again on a later
    // event.
    ready = PluginManager::PluginManagerIsReadyEvent.Add([this] { InitializeWhenPMIsReady(); });
}

void PMAdTracker::InitializeWhenPMIsReady() {
    PMLogger::Info("PMAdTracker :: InitializeWhenPMIsReady");
    ready.End();
    // In the editor the setup stops here, before any consent or configuration handler is added and
    // before an address is set.
    if (Surroundings::isInEditor) return;
    conversionReporter = std::make_unique<ConversionReporter>();
    PlatformPluginManager::ConfigurationWasChangedEvent.Add(this, &PMAdTracker::SetConfiguration);
    if (Ref<IConsentService> consents = Core::GetService<IConsentService>())
        consents->ConsentStatusChanged.Add(this, [this](ConsentType, ConsentStatus) { SetPlayer(); });
    // Must come before SetConfiguration, which may send the install at once and needs the user id,
    // app id and secret for its URL.
    SetPlayer();
    SetConfiguration();
    // SetServer may have tracked the install already; the note under installKey keeps this call
    // from sending it a second time.
    if (adTrackerOn) TrackInstall();
}

void PMAdTracker::SetConfiguration() {
    PMLogger::Info("PMAdTracker :: SetConfigiration");
    std::string servers = PluginManager::GetParameter("PM_AD_TRACKER_URL");
    // An empty parameter leaves the address that is in use untouched.
    if (!servers.empty()) SetServer(servers);
}

// The first of a list
void PMAdTracker::SetServer(const std::string& servers) {
    PMLogger::Info([&] { return "PMAdTracker :: ChooseBestServer :: " + servers; });
    std::vector<std::string> addresses = Split(servers, ";");
    // Empty parts are removed first, so ";a;b" gives "a". If nothing remains, the former address
    // stays.
    std::erase(addresses, "");
    if (addresses.empty()) return;
    serverUrl = addresses[0];
    PMLogger::Info([&] { return "PMAdTracker :: SetServer :: " + serverUrl; });
    // The install is tracked before the remote switch is read, so it can still go out on the start
    // that turns tracking off.
    if (adTrackerOn) TrackInstall();
    // Only FALSE has an effect. A missing or different value leaves tracking as it is and doesn't
    // turn it back on.
    if (EqualsIgnoringCase(PluginManager::GetRemoteParameter("PM_AD_TRACKER_ON"), "FALSE"))
        adTrackerOn = false;
}

void PMAdTracker::SetPlayer() {
    bool mayTell = Consents::Has(ConsentType::Analytics);
    // The advertising id needs both consents, the region only the one for statistics.
    bool hasId = mayTell && Consents::Has(ConsentType::AdvertisingIdentifier);
    // The literal 0 stands in for a withheld id, so the User field is never left out.
    userId = hasId ? PMNativeUtils::GetAdvertisingId() : "0";
    geoLocalisation = mayTell ? PMNativeUtils::GetAppstoreLang() : "";
    // Covers both a refusal and a system that tells no region.
    if (geoLocalisation.empty()) geoLocalisation = "XX";
    appId = PluginManager::GetLocalParameter("appId");
    // Hashes the key, user id and app id together, so it has to follow the two assignments above
    // and be renewed whenever the consent changes the user id.
    magicSecret = Md5(PluginManager::GetLocalParameter("PM_AD_TRACKER_KEY") + userId + "_" + appId + "_");
}

bool PMAdTracker::IsOn() const {
    if (!adTrackerOn) PMLogger::Info("PMAdTracker :: TrackRequest :: tracking is off");
    return adTrackerOn;
}

void PMAdTracker::TrackRequest(const std::string& provider, PMAdType type, const std::string& promotedApp,
                               const std::string& variant, const std::string& creative) {
    // Counted even while tracking is off, so later repetition numbers include the requests made in
    // the meantime.
    int count = ++providerRequestsCounter[provider];
    if (!IsOn()) return;
    RequestWasTrackedEvent.Raise(provider, type);
    // For a promoted game the count comes from PMActivityTracker instead and replaces the
    // provider's own.
    if (IsCountedByApp(provider, type))
        count = PMActivityTracker::CheckRequestCount(promotedApp, ImpressionTypeOf(type));
    Send(GetRequestUrl({provider, type, promotedApp, variant, creative, count}));
}

void PMAdTracker::TrackDisplay(const std::string& provider, PMAdType type, const std::string& promotedApp,
                               const std::string& variant, const std::string& creative) {
    int count = ++providerImpressionCounter[provider];
    // Stands before the switch is checked: the statistics and the stored count go on even when
    // tracking is off.
    CountDisplay(type);
    if (!IsOn()) return;
    DisplayWasTrackedEvent.Raise(provider, type);
    if (IsCountedByApp(provider, type))
        count = PMActivityTracker::CheckImpressionCount(promotedApp, ImpressionTypeOf(type));
    if (std::string name = AttributedName(type); !name.empty()) {
        TextMap values;
        values.Set("af_adrev_ad_variant", variant);
        // A banner of provider AA becomes af_banner_AA_view.
        AppsFlyerProvider::LogEvent("af_" + name + "_" + provider + "_view", values);
        AppsFlyerProvider::TrackWatchedAds(type);
    }
    Send(GetDisplayUrl({provider, type, promotedApp, variant, creative, count}));
}

void PMAdTracker::TrackClick(const std::string& provider, PMAdType type, const std::string& promotedApp,
                             const std::string& variant, const std::string& creative) {
    if (!IsOn()) return;
    ClickedWasTrackedEvent.Raise(provider, type);
    // A click doesn't count anything itself but carries the number of the display it belongs to:
    // after the third display of a provider its repetition is 3.
    int count = IsCountedByApp(provider, type)
                    ? PMActivityTracker::CheckImpressionCount(promotedApp, ImpressionTypeOf(type))
                    : providerImpressionCounter[provider];
    if (std::string name = AttributedName(type); !name.empty()) {
        TextMap values;
        values.Set("af_adrev_ad_variant", variant);
        AppsFlyerProvider::LogEvent("af_" + name + "_" + provider + "click", values);
    }
    Send(GetClickUrl({provider, type, promotedApp, variant, creative, count}));
}

void PMAdTracker::TrackShowMG(PMAdType type) {
    if (!IsOn()) return;
    ShowMGTrackedEvent.Raise();
    // The list of games as a whole is shown, so no promoted app is named.
    Send(GetDisplayUrl({crossPromotionTag, type, "", "", ""}));
}

void PMAdTracker::TrackSelectMGApp(PMAdType type, const std::string& appName) {
    if (!IsOn()) return;
    // Listeners get the chosen app joined with this game's own id, while the URL below names only
    // the chosen one.
    SelectMGAppEvent.Raise(appName + "_" + appId);
    Send(GetClickUrl({crossPromotionTag, type, appName, "", ""}));
}

void PMAdTracker::TrackInstall() {
    PMLogger::Info("PMAdTracker :: TrackInstall 1");
    if (!IsOn()) return;
    InstallWasTrackedEvent.Raise();
    // The event above is raised on each call, but the request goes out only while the stored mark
    // is missing or 0 and an address is known.
    if (!serverUrl.empty() && preferences.GetInt(installKey) == 0) SendInstall();
}

void PMAdTracker::RegisterInstallAfterReceivedPushToken(const std::string&) {
    // The arrival of a token is what counts; the token itself isn't sent. The mark under
    // installKey isn't asked, so this reports the install even if it was sent before.
    if (!serverUrl.empty()) SendInstall();
}

// Noted first, so that one that fails is not repeated.
void PMAdTracker::SendInstall() {
    preferences.SetInt(installKey, 1);
    Send(GetBaseUrl("installed"));
}

// Statistics count only what covers the screen.
void PMAdTracker::CountDisplay(PMAdType type) {
    if (type != PMAdType::Interstitial && type != PMAdType::Video) return;
    // The new count is stored before the statistics are looked up, so displays without that
    // service count towards the milestones too.
    int count = preferences.GetInt(displaysKey) + 1;
    preferences.SetInt(displaysKey, count);
    auto statistics = Core::GetService<Nembrio::Firebase::IFirebaseService>();
    if (!statistics) return;
    statistics->LogEvent("ad");
    if (type == PMAdType::Video) statistics->LogEvent("ad_video");
    // The fifth display, if it is a video, logs ad, ad_video and ads_5; the sixth logs no
    // milestone.
    if (std::ranges::find(displayMilestones, count) != displayMilestones.end())
        statistics->LogEvent("ads_" + engine::ToText(count));
}

std::string PMAdTracker::GetBaseUrl(const std::string& action) const {
    return serverUrl + "/trackcp/" + action + "?r=" + magicSecret + Field("User", userId) +
           Field("App", appId) + Field("Platform", "android") +
           Field("Geo", Culture().Lower(geoLocalisation));
}

std::string PMAdTracker::GetAdvertUrl(const std::string& action, const Advert& advert) const {
    // Upper case makes "aa" and "AA" the same provider for the server. The names shift by one: our
    // variant goes out as Placement and our creative as Variant.
    return GetBaseUrl(action) + Field("Provider", Culture().Upper(advert.provider)) +
           Field("Ads", advert.promotedApp) + Field("Type", CodeOf(advert.type)) +
           Field("Placement", advert.variant) + Field("Variant", advert.creative) +
           Field("Repetition", engine::ToText(advert.repetition));
}

std::string PMAdTracker::GetClickUrl(const Advert& advert) const {
    // Unlike the other adverts, a click names the promoted app under From and has no Ads field.
    return GetBaseUrl("clicked") + Field("Provider", Culture().Upper(advert.provider)) +
           Field("Type", CodeOf(advert.type)) + Field("From", advert.promotedApp) +
           Field("Placement", advert.variant) + Field("Variant", advert.creative) +
           Field("Repetition", engine::ToText(advert.repetition));
}

// Once. The log names no player.
void PMAdTracker::Send(const std::string& url) {
    // Covers calls made before the configuration has brought an address; they are dropped and not
    // kept for later.
    if (serverUrl.empty()) return;
    PMLogger::Info([&] { return "PMAdTracker :: " + url.substr(0, url.find('?')); });
    Web::Get(url).Then(this, [](const Answer<HttpAnswer>& answer) {
        // A failure is only logged, whatever was being sent, and no counter is taken back.
        if (!answer.Value().Ok())
            PMLogger::Info("PMAdTracker :: error to send install to server :: " + answer.Value().error);
    });
}

} // namespace PM
