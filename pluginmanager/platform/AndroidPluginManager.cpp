/*
 * Runs the plugin layer on Android: it loads the shipped parameters, starts the providers, and
 * passes their events on to the static events of PluginManager, where the game listens. Adverts
 * are shown by looking up a started provider by the name of the entry and trying its ways of
 * showing in turn. Sign-in windows, share panels and store pages take the player out of the game,
 * so the providers report this through BlockBackFromBackground, and OnPaused then does not count
 * the return as coming back from the background.
 */
#include "pluginmanager/platform/AndroidPluginManager.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/PassOn.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Application.h"
#include "pluginmanager/ads/EmptyAdProvider.h"
#include "pluginmanager/ads/OlvexAdsProvider.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/AndroidPauseCollector.h"
#include "pluginmanager/common/AndroidUtilitiesManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "pluginmanager/crosspromo/StudioMoreGamesProvider.h"
#include "pluginmanager/partners/SocialNetwork.h"
#include "pluginmanager/platform/Exclusions.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "pluginmanager/platform/Sessions.h"
#include "pluginmanager/services/AndroidGameCenterProvider.h"
#include "pluginmanager/services/AndroidSharingProvider.h"
#include "pluginmanager/services/FacebookProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidPluginManager) {
    c.Base<PlatformPluginManager>().METHOD(AfterDeepLink).METHOD(FacebookDeepLinkCallback);
}

void AndroidPluginManager::Initialize() {
    Object()
        .CreateChild("AndroidPauseCollector")
        ->Add<AndroidPauseCollector>()
        ->PMMakePauseEvent.Add(this, [] { PluginManager::PluginManagerMakePauseEvent.Raise(); });
    // The parameters are loaded before the base class initializes, because InitUtilityProviders
    // reads Facebook_appId from them.
    InitPlist();
    // Added before the base class initializes, so that a ready event raised during that call is
    // not missed.
    PluginManager::PluginManagerIsReadyEvent.Add(this, &AndroidPluginManager::SignInByItself);
    PlatformPluginManager::Initialize();
}

// The stored GPGS_ENABLED wins, and the parameter supplies just the default when nothing is
// stored. With the parameter set to "false" in any case of letters the default is 0 and nobody is
// signed in, but a stored 1 still signs the player in. Any other parameter text leaves the default
// at 1.
void AndroidPluginManager::SignInByItself() {
    bool isUsual = !EqualsIgnoringCase(PluginManager::GetParameter("PM_GPGS_AUTO_LOGIN"), "FALSE");
    if (preferences.GetInt("GPGS_ENABLED", isUsual ? 1 : 0) == 1) gameCenter->LogIn();
}

void AndroidPluginManager::OnPaused(bool isPaused) {
    PMLogger::Info("{PM} OVERRIDED ON APPLICATION PAUSE");
    if (!isPaused) {
        // Two signs show that the game itself sent the player away: a block set by a provider, or
        // a return from an outside screen. With neither, the sessions hear of a real return.
        bool wasSentOut = ownReturns.IsBlocked() || OutsideScreen::IsReturnFromOne();
        if (!wasSentOut) sessions->OnBackFromBackground();
        // The block is lifted after it was read, so that it covers this return and does not hide
        // the next one.
        ownReturns.Unblock();
    }
    // The sessions hear of each pause and each return, also of those the game caused. On a real
    // return OnBackFromBackground comes before this call.
    sessions->OnApplicationPause(isPaused);
}

// What we ship is complete, or the game ends before anybody gets it.
void AndroidPluginManager::InitPlist() {
    const std::string file = "PluginManager/AndroidParams/androidLocalParameters.xml";
    PMLogger::Info(*this, [&] { return "InitPlist path: " + file; });
    // A file that can't be loaded becomes an empty map. Such a map fails at the latest at the test
    // for Facebook_appId, so a missing file ends the game as an incomplete one does.
    localParameters = PlistLocalConfig::LoadPlistFile(file).value_or(TextMap());
    PMLogger::Info([&] { return "InitPlist entries: " + ToText(std::uint64_t(localParameters.Size())); });
    bool isComplete = PlistLocalConfig::Instance().ParsePlist(localParameters);
    // Tested apart from ParsePlist, since InitUtilityProviders hands this value to
    // FacebookProvider. It is skipped when parsing has already failed.
    if (isComplete && !localParameters.Contains("Facebook_appId")) {
        LogError("ERROR! Missing value in plist: Facebook_appId");
        isComplete = false;
    }
    if (isComplete) return;
    LogError("ERROR parsing local config for Android! Check config: content/" + file);
    LogError("Application quit!");
    application.Quit(1);
}

// Needs facebook to be set, as it subscribes to the provider's events right away.
void AndroidPluginManager::FollowSocialNetwork() {
    using Events = PluginManager;
    facebook->FalseBackFromBackgroundEvent.Add(this, &AndroidPluginManager::BlockBackFromBackground);
    PassOn(facebook->FacebookIsInitializedEvent, this, Events::FacebookIsInitializedEvent);
    // The deferred link is asked for once Facebook reports that it is initialized. The answer
    // takes the same way as a link delivered by the system, so an empty one is just logged there.
    facebook->FacebookIsInitializedEvent.Add(this, [this] {
        Device::Get<partners::SocialNetwork>().DeferredLink().Then(
            this, [this](const Answer<std::string>& link) { FacebookDeepLinkCallback(link.Value()); });
    });
    PassOn(facebook->FacebookInviteFailEvent, this, Events::FacebookInviteFailEvent);
    PassOn(facebook->FacebookInviteCompletedEvent, this, Events::FacebookInviteCompletedEvent);
    PassOn(facebook->FacebookLoginCompletedEvent, this, Events::FacebookLoginCompletedEvent);
    PassOn(facebook->FacebookLoginCompletedWithResultEvent, this,
           Events::FacebookLoginCompletedWithResultEvent);
    PassOn(facebook->FacebookLoginFailEvent, this, Events::FacebookLoginFailEvent);
    PassOn(facebook->FacebookUserNameDownloadedEvent, this, Events::FacebookUserNameDownloaded);
    PassOn(facebook->FacebookLogoutEvent, this, Events::FacebookLogoutEvent);
    PassOn(facebook->FacebookShareCompletedEvent, this, Events::FacebookShareCompletedEvent);
    PassOn(facebook->FacebookShareFailEvent, this, Events::FacebookShareFailEvent);
    PassOn(facebook->FacebookAppRequestCompletedEvent, this, Events::FacebookAppRequestCompletedEvent);
    PassOn(facebook->FacebookAppRequestFailEvent, this, Events::FacebookAppRequestFailEvent);
}

// Needs gameCenter to be set. The results of sign-in, ranks and cloud saves arrive as events and
// not as return values, so a result without a line here would not reach the listeners of
// PluginManager.
void AndroidPluginManager::FollowGameServices() {
    using Events = PluginManager;
    gameCenter->FalseBackFromBackgroundEvent.Add(this, &AndroidPluginManager::BlockBackFromBackground);
    PassOn(gameCenter->LoginInGCSuccessfulEvent, this, Events::LoginInGCSuccessfulEvent);
    gameCenter->LoginInGCSuccessfulEvent.Add(this, [] { LogInfo("==== PM Game Center Player ID: known"); });
    PassOn(gameCenter->LoginInGCFailEvent, this, Events::LoginInGCFailEvent);
    PassOn(gameCenter->SignOutEvent, this, Events::LoggedOutGC);
    PassOn(gameCenter->GetWorldRankFailEvent, this, Events::GetWorldRankFailEvent);
    PassOn(gameCenter->GetWorldRankSuccessfulEvent, this, Events::GetWorldRankSuccessfulEvent);
    PassOn(gameCenter->GetWorldRankWithLeaderboardKeyEvent, this,
           Events::GetWorldRankWithLeaderboardKeyEvent);
    PassOn(gameCenter->GetBestRankFailEvent, this, Events::GetBestRankFailEvent);
    PassOn(gameCenter->GetBestRankSuccessEvent, this, Events::GetBestRankSuccessEvent);
    PassOn(gameCenter->GetBestRankWithLeaderboardEvent, this, Events::GetBestRankWithLeaderboardEvent);
    PassOn(gameCenter->CheckCloudSuccessEvent, this, Events::CheckCloudSuccessEvent);
    PassOn(gameCenter->CheckCloudFailEvent, this, Events::CheckCloudFailEvent);
    PassOn(gameCenter->LoadCloudSuccessEvent, this, Events::LoadCloudSuccessEvent);
    PassOn(gameCenter->LoadCloudFailEvent, this, Events::LoadCloudFailEvent);
    PassOn(gameCenter->SaveCloudSuccessEvent, this, Events::SaveCloudSuccessEvent);
    PassOn(gameCenter->SaveCloudFailEvent, this, Events::SaveCloudFailEvent);
    PassOn(gameCenter->DeleteCloudSuccessEvent, this, Events::DeleteCloudSuccessEvent);
    PassOn(gameCenter->DeleteCloudFailEvent, this, Events::DeleteCloudFailEvent);
    PassOn(gameCenter->SelectCloudSuccessEvent, this, Events::SelectCloudSuccessEvent);
    PassOn(gameCenter->SelectCloudFailEvent, this, Events::SelectCloudFailEvent);
}

// Each provider must exist before its Follow method runs, because that method dereferences the
// handle. AndroidServices uses the same three handles, so its calls take effect from here on.
void AndroidPluginManager::InitUtilityProviders() {
    StartProvider<OlvexAdsProvider>("OlvexAdsProvider", {"STUDIO"});
    facebook = StartProvider<FacebookProvider>("FacebookProvider", {},
                                               {PluginManager::GetLocalParameter("Facebook_appId")});
    FollowSocialNetwork();
    gameCenter = Object().CreateChild("GameCenterProivider")->Add<AndroidGameCenterProvider>();
    gameCenter->Initialize(&Object());
    FollowGameServices();
    sharing = Object().CreateChild("Sharing")->Add<AndroidSharingProvider>();
    sharing->Initialize(&Object());
    sharing->FalseBackFromBackgroundEvent.Add(this, &AndroidPluginManager::BlockBackFromBackground);
    AndroidUtilitiesManager::Instance()->FalseBackFromBackgroundEvent.Add(
        this, &AndroidPluginManager::BlockBackFromBackground);
    StartProvider<EmptyAdProvider>("EmptyAdProvider", {"Empty", "empty", "EMPTY"});
}

void AndroidPluginManager::InitAdProviders() {
    providerStart->InitCrossPromoMechanism();
    // Comes after the cross promotion has been set up, so a provider started under "MG" by then is
    // not started twice. An excluded one is not started at all.
    if (!providers->Started().Contains("MG") && !exclusions->IsExcluded("MG"))
        StartProvider<StudioMoreGamesProvider>("MoreGamesProvider", {"MG"});
}

// Shows the entry or one of its alternatives and returns whether a provider took it. An empty
// alternative means that the entry itself was picked.
bool AndroidPluginManager::TryShowAd(const SharedAd& ad) {
    PMLogger::Info([&] { return "{PM} TryShowAd name -> " + ad->Name(); });
    SharedAd alternative = PickAlternative(*ad);
    const SharedAd& chosen = alternative ? alternative : ad;
    // The banner is hidden before the provider is looked up, so it is gone even when this method
    // returns false.
    bannersMechanism->HideBannerIfShowed();
    Handle<IProvider> provider = EnabledProvider(*chosen);
    if (!provider || !ShowIn(provider, *chosen)) return false;
    // Called on the advert that was really shown, which may be the alternative, and not after a
    // failed attempt.
    chosen->AdShowed();
    return true;
}

// Tries up to three ways, from the most particular to the plainest: by location, by percentage,
// and by variant. A way that is not supported or returns false leads to the next, and the last one
// decides the result.
bool AndroidPluginManager::ShowIn(const Handle<IProvider>& provider, const Ad& ad) {
    auto withLocations = As<ILocationAdsProvider>(provider);
    if (ad.Percentage() > 0) PMLogger::Info([&] { return "{PM} Percentage=" + ToText(ad.Percentage()); });
    // Without a percentage the location is always tried. With 0.3, a drawn 0.25 goes to the
    // location and a drawn 0.4 skips it.
    bool isForLocation = withLocations && !ad.Location().empty() &&
                         (ad.Percentage() <= 0 || Random::Shared().Value() <= ad.Percentage());
    if (isForLocation && withLocations->ShowAdWithLocation(ad.Location())) return true;
    auto withShares = As<IPercentageAds>(provider);
    if (withShares && ad.Percentage() > 0 && withShares->ShowPercentageAd(ad.Percentage())) return true;
    // Not tested for null, because EnabledProvider hands out just providers that are an
    // IAdsProvider. A new caller must keep to that.
    auto adverts = As<IAdsProvider>(provider);
    return ad.AlwaysMoreGames() ? adverts->ShowMoreGames(ad.Variant()) : adverts->ShowAd(ad.Variant());
}

// Unlike TryShowAd, this looks for no alternatives and ignores the percentage. The location is
// tried first if there is one, and the variant is the fallback when that fails.
bool AndroidPluginManager::TryShowMoreGames(const SharedAd& ad) {
    bannersMechanism->HideBannerIfShowed();
    Handle<IProvider> provider = EnabledProvider(*ad);
    if (!provider) return false;
    PMLogger::Info([&] { return "{PM} TryShowMoreGames(" + ad->Name() + ")"; });
    auto withLocations = As<ILocationAdsProvider>(provider);
    bool isShown =
        withLocations && !ad->Location().empty() && withLocations->ShowMoreGamesWithLocation(ad->Location());
    if (!isShown && !As<IAdsProvider>(provider)->ShowMoreGames(ad->Variant())) return false;
    ad->AdShowed();
    return true;
}

// Returns nothing for a name without a provider, for a provider without full-screen adverts and
// for a disabled one. Just the last case is logged.
Handle<IProvider> AndroidPluginManager::EnabledProvider(const Ad& ad) const {
    Handle<IProvider> provider = (*providers)[ad.Name()];
    if (!provider || !As<IAdsProvider>(provider)) return nullptr;
    if (provider->isProviderEnable) return provider;
    PMLogger::Info([&] { return "{PM} " + ad.Name() + " provider is disable"; });
    return nullptr;
}

// The entry and those of its alternatives that have started are equally likely.
SharedAd AndroidPluginManager::PickAlternative(const Ad& ad) const {
    Texts started;
    for (const std::string& tag : ad.Alternative()) {
        // Alternatives that have not started are left out of the draw, so they don't lower the
        // chance of the others.
        if (providers->ContainsKey(tag)) started.push_back(tag);
    }
    if (started.empty()) return nullptr;
    // The top of the range stands for the entry itself. With two started alternatives the draw is
    // 0, 1 or 2: 0 and 1 pick an alternative and 2 keeps the original, a third each.
    std::size_t picked = std::size_t(Random::Shared().RangeInclusive(0, int(started.size())));
    bool isOriginal = picked == started.size();
    PMLogger::Info([&] {
        return "{PM} CheckAlternativeAdVersion alternatives " +
               (isOriginal ? "original" : "ad=" + started[picked]);
    });
    // The new advert is made from the tag alone, so the location and percentage of the original
    // entry are not handed to it.
    return isOriginal ? nullptr : std::make_shared<Ad>(started[picked]);
}

// Passes the link on as it is, even an empty one, whereas FacebookDeepLinkCallback stops at an
// empty link.
void AndroidPluginManager::AfterDeepLink(const std::string& link) {
    PluginManager::OpenUrlEvent.Raise(link);
}

void AndroidPluginManager::FacebookDeepLinkCallback(const std::string& link) {
    if (link.empty()) return PMLogger::Info("FacebookDeepLinkCallback NO RESPONSE");
    // The log gets just the part before the question mark, so the parameters of a link stay out of
    // it: "promo?id=5" is logged as "promo". Without a question mark find returns npos and the
    // whole link is logged. The listeners still receive it in full.
    PMLogger::Info([&] { return "FacebookDeepLinkCallback: " + link.substr(0, link.find('?')); });
    PluginManager::OnFacebookDeepLinking(link);
}

} // namespace PM
