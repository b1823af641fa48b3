/*
 * Creates partners from configuration records and connects them to the rest of the plug-in
 * manager. InitProvider goes from refusals over Make, consent, user id and parameter values to one
 * of two endings: tracking alone under mediation, or a full start with Join and Register. Join
 * subscribes the listeners to a partner's events, according to the interfaces that it has, and
 * Register makes it findable by tag. InitCrossPromoMechanism does much the same for the cross
 * promotion, without a record. The other parts are reached through Platform(), so they must exist
 * before these calls.
 */
#include "pluginmanager/platform/ProviderStart.h"

#include "engine/base/Log.h"
#include "engine/base/PassOn.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/Application.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMFreePointsEarning.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMPopup.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PMCrossPromoProvider.h"
#include "pluginmanager/platform/Exclusions.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/InterstitialCache.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/OtherAdverts.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/TouchOwners.h"
#include "pluginmanager/services/PMAdTracker.h"

namespace PM {

using namespace engine;

DESCRIBE(ProviderStart) {
    c.Base<Component>();
}

PlatformPluginManager& ProviderStart::Platform() const {
    return *Get<PlatformPluginManager>();
}

// Null does not always mean that nothing started: a mediated partner is running and listed by
// then, but is not handed out.
Handle<IProvider> ProviderStart::InitProvider(const std::string& tag, const PMProvider& record) {
    PMLogger::Info([&] { return "InitProvider " + tag + " type=" + record.className; });
    const Texts& blocked = Platform().BlockedProviders();
    if (std::ranges::find(blocked, tag) != blocked.end() || Platform().exclusions->IsExcluded(tag)) {
        PMLogger::Info([&] { return "PM Init Provider blocked: " + tag; });
        return nullptr;
    }
    // InitAdProviders runs again after later configurations, so a partner that is already listed
    // must stop here, or it would be made and joined twice.
    if (Platform().providers->Started().Contains(record.tag)) return nullptr;
    bool isMediated = record.useInMediation && PluginManager::GetParameter("PM_USE_MEDIATION") == "TRUE";
    // Under mediation just the type Mix goes on, and further down it must also support
    // IProviderTracking. A record with useInMediation starts in full when the parameter is
    // anything but TRUE.
    if (isMediated && record.type != PMProviderType::Mix) return nullptr;
    Handle<IProvider> provider = Make(record.className);
    if (!provider || Exclusions::CheckThatProviderIsDisabled(provider, record)) return nullptr;
    auto reporter = As<IProviderTracking>(provider);
    if (isMediated && !reporter) return nullptr;

    // Consent and user id are set before either kind of initialization, so the partner has them
    // from its first step.
    if (auto withConsent = As<IConsent>(provider)) withConsent->SetConsent(Consents::HasFor(provider));
    auto withUserId = As<IProviderWithUserId>(provider);
    if (withUserId && !Platform().UserId().empty()) withUserId->SetUserId(Platform().UserId());
    Texts values = ValuesOf(record.keys);
    PMActivityTracker::TrackBriefly(PMActivityType::InitProvider, tag);
    if (isMediated) {
        reporter->InitializeTracking(&Object(), values);
        // The mediation shows its adverts. Nobody would hear of the end of those that it showed itself.
        provider->isProviderEnable = false;
        if (auto strips = As<IBannerProvider>(provider)) strips->isBannerEnable = false;
        if (auto videos = As<IVideoAds>(provider)) videos->isVideoEnable = false;
        // Added past Register and Join, so freePoints does not learn of it here and its events get
        // none of the listeners that Join adds. Being listed still makes the next InitProvider
        // with this record return early.
        Platform().providers->Add(record.tag, provider);
        return nullptr;
    }
    provider->Initialize(&Object(), values);
    // Joined once though it may have several tags; the loop below makes the others lead to the
    // same partner without subscribing again.
    Join(provider, record.tag);
    Register(record.tag, provider);
    for (const std::string& other : record.alternativeTag) Register(other, provider);
    if (As<IAdsProvider>(provider)) Platform().interstitials->TryShowFirstAd();
    Platform().interstitialCache->PartnerHasStarted();
    return provider;
}

Handle<IProvider> ProviderStart::Make(const std::string& className) {
    // The record names the class as text: Foo is looked up as PM.Foo. A name that is not
    // registered, or whose class is no IProvider, is logged and gives null, and InitProvider gives
    // up on that partner.
    const Class* adapter = Registry::Find("PM." + className);
    if (!adapter || !adapter->DerivesFrom<IProvider>()) {
        LogError("PlatformPluginManager :: InitProvider :: ERROR :: There is no " + className +
                 " in assembly");
        return nullptr;
    }
    PMLogger::Info("PlatformPluginManager :: InitProvider :: " + className);
    return As<IProvider>(Object().CreateChild(className)->Add(*adapter));
}

void ProviderStart::Register(const std::string& tag, Handle<IProvider> provider) {
    // The first partner to take a tag keeps it. An alternative tag that is already in use is
    // skipped, and the partner stays reachable under its others.
    if (Platform().providers->Started().Contains(tag)) return;
    Platform().providers->Add(tag, provider);
    Platform().freePoints->AddNewProvider(tag, provider);
}

void ProviderStart::TryManualInitProvider(const std::string& tag) {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    if (!platform || !Consents::Has(Nembrio::Privacy::ConsentType::AdvertisingIdentifier)) return;
    if (const PMProvider* record = platform->providers->ProvidersData().Find(tag))
        platform->providerStart->InitProvider(tag, *record);
}

Texts ProviderStart::ValuesOf(const Texts& keys) {
    Texts values;
    for (const std::string& key : keys) {
        // Empty values stay in the list, so that each value keeps the position of its key. A
        // missing one does not end the loop: the remaining keys are still read and the list is
        // still returned.
        values.push_back(PluginManager::GetParameter(key));
        if (values.back().empty()) QuitAppWhenMissingPlistKey(key);
    }
    return values;
}

// Found before anybody gets the game. The message is for developers.
void ProviderStart::QuitAppWhenMissingPlistKey(const std::string& missingKey) {
    LogError("PLUGIN MANAGER DOESN'T HAVE PARAMETER <" + missingKey +
             "> SO ADD THIS PARAMETER TO PLIST OR XML");
    // With FALSE the log entry is all that happens. Otherwise the game quits with code 1 once the
    // message is answered.
    if (PluginManager::GetRemoteParameter("PM_FORCE_QUIT_ON") == "FALSE") return;
    PMPopup::ShowNativePopup("YOU FORGOT KEY \"" + missingKey + "\" IN PLIST",
                             "You forgot key \"" + missingKey +
                                 "\" in plist, application will be killed. Greetings from PM Team.",
                             {"OK"})
        .Then([](const Answer<AlertAnswer>&) { application.Quit(1); });
}

void ProviderStart::InitCrossPromoMechanism() {
    PMProvidersManager& providers = *Platform().providers;
    const Texts tags{"AA", "XPROMO", "CP"};
    for (const std::string& tag : tags) {
        // One tag taken or excluded is enough to leave the whole function, since the provider is
        // to hold all three. Excluding CP, for example, also keeps AA and XPROMO from being
        // registered here.
        if (providers.Started().Contains(tag) || Platform().exclusions->IsExcluded(tag)) return;
    }
    auto provider = Object().CreateChild("PMCrossPromoProvider")->Add<PMCrossPromoProvider>();
    provider->InitializeOnStart(&Object());
    PMCrossPromoMechanism::ConfigUpdateEvent.Add(Platform().mainParameters.Get(),
                                                 &MainParameters::UpdateConfiguration);
    PMCrossPromoMechanism::InterstitialWillShowEvent.Add(Platform().bannersMechanism.Get(),
                                                         &PMBannersMechanism::HideBannerIfShowed);
    PassOn(PMCrossPromoMechanism::InterstitialWillShowEvent, this, PluginManager::InterstitialWillShowEvent);
    Join(provider, "AA");
    for (const std::string& tag : tags) providers.Add(tag, provider);
}

void ProviderStart::Join(Handle<IProvider> provider, const std::string& tag) {
    provider->FalseBackFromBackgroundEvent.Add(&Platform(), &PlatformPluginManager::BlockBackFromBackground);
    JoinInterstitials(provider, tag);
    JoinVideos(provider);
    if (auto adverts = As<IAdsProvider>(provider)) {
        InterstitialAdverts* interstitials = Platform().interstitials.Get();
        adverts->EndOfAdEvent.Add(interstitials, &InterstitialAdverts::EndOfAd);
        adverts->EndOfMoreGamesEvent.Add(interstitials, &InterstitialAdverts::EndOfAd);
        adverts->AdFailEvent.Add(interstitials, &InterstitialAdverts::AdFail);
    }
    Platform().touchOwners->Follow(provider);
}

void ProviderStart::JoinInterstitials(Handle<IProvider> provider, const std::string& tag) {
    auto reports = As<IInterstitialTracking>(provider);
    if (!reports) return;
    PassOn(reports->InterstitialCachedSuccessfulEvent, this, PluginManager::InterstitialAvailableEvent);
    PassOn(reports->InterstitialDisplayEvent, this, PluginManager::InterstitialDisplayedEvent);
    PassOn(reports->InterstitialClickedEvent, this, PluginManager::InterstitialClickedEvent);
    reports->GetInterstitialRequestEvent.Add(this, [](const std::string& from, const std::string&) {
        PluginManager::InterstitialRequestedEvent.Raise(from);
    });
    if (provider->IsCrossPromotion()) return; // it reports for itself
    constexpr PMAdType type = PMAdType::Interstitial;
    PMAdTracker* tracker = Platform().adTracker.Get();
    // The lambda copies the tag, since the reference may not outlive this call. The tracker gets
    // this tag instead of the name that the event brings.
    reports->GetInterstitialRequestEvent.Add(tracker, [=](const std::string&, const std::string& variant) {
        tracker->TrackRequest(tag, type, "", variant, "");
    });
    reports->InterstitialDisplayEvent.Add(tracker, [=](const std::string&) {
        // The event brings no variant, so it is taken from LastAd at the moment of the display and
        // not of the joining.
        tracker->TrackDisplay(tag, type, "", InterstitialAdverts::LastAd()->Variant(), "");
    });
    reports->InterstitialClickedEvent.Add(tracker, [=](const std::string&) {
        tracker->TrackClick(tag, type, "", InterstitialAdverts::LastAd()->Variant(), "");
    });
}

void ProviderStart::JoinVideos(Handle<IProvider> provider) {
    auto reports = As<IVideoTracking>(provider);
    if (!reports) return;
    PassOn(reports->VideoCachedSuccessfulEvent, this, PluginManager::VideoAvailableEvent);
    PassOn(reports->VideoDisplayEvent, this, PluginManager::VideoDisplayedEvent);
    PassOn(reports->VideoClickEvent, this, PluginManager::VideoClickedEvent);
    reports->GetVideoRequestEvent.Add(this, [](const std::string& from, const std::string&) {
        PluginManager::VideoRequestedEvent.Raise(from);
    });
    if (provider->IsCrossPromotion()) return;
    constexpr PMAdType type = PMAdType::Video;
    PMAdTracker* tracker = Platform().adTracker.Get();
    // Unlike for interstitials, the name from the event is tracked, which is why no tag is passed
    // in.
    reports->GetVideoRequestEvent.Add(tracker, [=](const std::string& from, const std::string& variant) {
        tracker->TrackRequest(from, type, "", variant, "");
    });
    reports->VideoDisplayEvent.Add(tracker, [=](const std::string& from) {
        // LastVideo is asked when the event comes, so it has to be up to date by then for the
        // variant to be right.
        tracker->TrackDisplay(from, type, "", OtherAdverts::LastVideo()->Variant(), "");
    });
    reports->VideoClickEvent.Add(tracker, [=](const std::string& from) {
        tracker->TrackClick(from, type, "", OtherAdverts::LastVideo()->Variant(), "");
    });
}

} // namespace PM
