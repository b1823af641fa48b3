/*
 * Starts the parts of the plug-in manager and brings them to the moment when adverts can run.
 * OnCreated adds the components, Initialize starts the services and asks for the configuration,
 * and from then on events lead. Two things must have come, the call of IsInitialized and an answer
 * about the configuration; whichever is second calls WaitForCrossPromotion, which goes on to
 * OnPluginManagerIsReady at once or after the campaigns. Later configurations go through
 * AllConfigXmlsInterpretation again and start partners from there. The shared state is
 * isInitialized here and XmlWasRead in PublisherConfig.
 */
#include "pluginmanager/platform/PlatformPluginManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/PassOn.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMFreePointsEarning.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/AndroidUtilitiesManager.h"
#include "pluginmanager/common/CountryCodes.h"
#include "pluginmanager/common/FrameRate.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMPopupManager.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/platform/AdvertGate.h"
#include "pluginmanager/platform/Exclusions.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/InterstitialCache.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/OtherAdverts.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "pluginmanager/platform/ServerReminders.h"
#include "pluginmanager/platform/Sessions.h"
#include "pluginmanager/platform/SystemReports.h"
#include "pluginmanager/platform/TesterScreens.h"
#include "pluginmanager/platform/TouchOwners.h"
#include "pluginmanager/services/PMAdTracker.h"
#include "pluginmanager/services/PMRewardForCode.h"
#include "pluginmanager/toolkit/PMCameraController.h"

namespace PM {

using namespace engine;

DESCRIBE(PlatformPluginManager) {
    c.Base<Component>();
}

namespace {

// What the plug-in manager still waits for, for testers.
void NoteReadiness(std::string_view step, bool isInitialized) {
    PMLogger::Info([&] {
        return Format("{0} : RemoteConfig.XmlWasRead: {1}, isInitialized: {2}", step,
                      PublisherConfig::Instance().XmlWasRead(), isInitialized);
    });
    PMLogger::Info(
        [&] {
            return Format("{0} : PMCrossPromoMechanism.ExistsInstance: {1}, .IsAfterInitialization: {2}",
                          step, static_cast<bool>(PMCrossPromoMechanism::Instance()),
                          PMCrossPromoMechanism::IsAfterInitialization());
        },
        LogPriority::Low);
}

} // namespace

Handle<PlatformPluginManager> PlatformPluginManager::Instance() {
    Handle<PluginManager> manager = PluginManager::Instance();
    return manager ? manager->Platform() : nullptr;
}

void PlatformPluginManager::OnCreated() {
    // StartParts already uses reminders and providerStart, and FollowConfiguration subscribes
    // mainParameters, so these must exist before Initialize is called.
    providerStart = Object().Add<ProviderStart>();
    mainParameters = Object().Add<MainParameters>();
    advertGate = Object().Add<AdvertGate>();
    interstitialCache = Object().Add<InterstitialCache>();
    interstitials = Object().Add<InterstitialAdverts>();
    otherAdverts = Object().Add<OtherAdverts>();
    sessions = Object().Add<Sessions>();
    reminders = Object().Add<ServerReminders>();
    exclusions = Object().Add<Exclusions>();
    touchOwners = Object().Add<TouchOwners>();
    Object().Add<SystemReports>();
}

void PlatformPluginManager::Initialize() {
    PMLogger::Info("Start PPM init");
    preferences.SetInt("PM_NUMBER_OF_STARTS", preferences.GetInt("PM_NUMBER_OF_STARTS") + 1);
    preferences.SetText("PMLoadedCampaign", "");
    country = ConvertISO3ToISO2(AndroidUtilitiesManager::Instance()->GetISOCountry());
    // IsFirst sets the preference as it answers, so a second question in the same run would get
    // false. The answers are therefore kept in fields.
    firstLaunch = IsFirst("PM_FIRST_FIRST");
    firstSession = IsFirst("PM_FIRST_SESSION");

    StartParts();
    // Comes after StartParts, because the handlers registered here use providers and freePoints,
    // which are made there.
    FollowConfiguration();
    if (IsFirst("PM_FirstStart")) {
        PMUtils::KestroveSetDate("PM_FirstStartDate", Clock::LocalNow());
        PMUtils::KestroveSetDate("PM_LastRTADate", Clock::LocalNow());
    }
    if (PMLogger::Debug()) TesterScreens::Open("PMSDKConsole", &Object());
    PMLogger::Info("PrepareTesterGUI");
    TesterScreens::Open("TesterGUI", &Object());
    PMLogger::Info("End PPM init");
}

// True once, in the first run that asks.
bool PlatformPluginManager::IsFirst(std::string_view preference) {
    if (preferences.GetInt(preference) != 0) return false;
    preferences.SetInt(preference, 1);
    return true;
}

void PlatformPluginManager::StartProvider(Handle<IProvider> provider, const Texts& tags, const Texts& ids) {
    provider->Initialize(&Object(), ids);
    // Joined once, under the first tag, however many there are: a Join for each would subscribe to
    // the same events again and report them twice. With the tags A and B the partner is joined as
    // A and found under both. Without tags it is initialized and nothing more.
    if (!tags.empty()) providerStart->Join(provider, tags.front());
    for (const std::string& tag : tags) providers->Add(tag, provider);
}

void PlatformPluginManager::StartParts() {
    // The order matters. The banners go into the providers, and the providers into freePoints.
    // InitCrossPromoMechanism needs the tracker, the banners and the providers, and PassOnEvents
    // needs the popups, freePoints and interactiveIcons. While InitUtilityProviders runs,
    // freePoints is still unset, so an override may use StartProvider but not
    // ProviderStart::InitProvider, whose Register calls freePoints.
    frameRate = Object().Add<FrameRate>();
    adTracker = Child<PMAdTracker>("PMAdTracker");
    adTracker->Initialize();
    bannersMechanism = Child<PMBannersMechanism>("PMBannersMechanism");
    bannersMechanism->Initialize(&Object(), this);
    providers = Child<PMProvidersManager>("PMProvidersManager");
    providers->Initialize(&Object(), bannersMechanism, this);
    Child<PMPopupManager>("PMNativePopupManager");
    InitUtilityProviders();
    PMRewardForCode::InitIfDoesntExist(&Object());
    reminders->ClearLocalNotifications();
    freePoints = Child<PMFreePointsEarning>("PMFreePointsEarning");
    freePoints->Initialize(providers);
    interactiveIcons = Child<PMInteractiveIconsManager>("InteractiveIconsManager");
    interactiveIcons->Initialize(&Object());
    providerStart->InitCrossPromoMechanism();
    PassOnEvents();
}

// What these parts tell, PluginManager tells everybody.
void PlatformPluginManager::PassOnEvents() {
    PMPopupManager& popups = *PMPopupManager::Instance();
    PassOn(popups.NativePopupActionEvent, this, PluginManager::PopupButtonClickEvent);
    PassOn(popups.NativePromptAcceptEvent, this, PluginManager::PromptWithOneFieldFinishedEvent);
    PassOn(popups.NativePromptCancelEvent, this, PluginManager::PromptCancelledEvent);
    PassOn(PMRewardForCode::GetRewardSuccessEvent, this, PluginManager::GetRewardSuccessEvent);
    PassOn(PMRewardForCode::FailToGetRewardEvent, this, PluginManager::FailToGetRewardEvent);
    PassOn(interactiveIcons->InteractiveIconWasShownEvent, this, PluginManager::InteractiveIconWasShownEvent);
    PassOn(interactiveIcons->InteractiveIconWasHiddenEvent, this,
           PluginManager::InteractiveIconWasHiddenEvent);
    // Once a video is over, the strip that it has covered comes back.
    auto bringBack = [banners = bannersMechanism](auto...) { banners->BannerCanBeShowed(); };
    // The three events cover success, cancelling and failure, so the strip returns however the
    // video ends. The lambda takes whatever arguments they bring and ignores them.
    freePoints->VideoWatchedWithSuccessEvent.Add(this, bringBack);
    freePoints->VideoWatchingCancelledEvent.Add(this, bringBack);
    freePoints->FailWhileWatchingVideoEvent.Add(this, bringBack);
    PassOn(freePoints->VideoWillShowEvent, this, PluginManager::VideoWillShowEvent);
    PassOn(freePoints->VideoWatchedWithSuccessEvent, this, PluginManager::VideoWatchedWithSuccessEvent);
    PassOn(freePoints->VideoWatchingCancelledEvent, this, PluginManager::VideoWatchingCancelledEvent);
    PassOn(freePoints->FailWhileWatchingVideoEvent, this, PluginManager::FailWhileWatchingVideoEvent);
    PassOn(freePoints->EarnPointsByOfferWallEvent, this, PluginManager::EarnPointsByOfferWallEvent);
    PassOn(freePoints->FailWhileShowingOfferWallEvent, this, PluginManager::FailWhileShowingOfferWallEvent);
    PassOn(freePoints->GetOfferWallPointsEvent, this, PluginManager::GetOfferWallPointsEvent);
    PassOn(freePoints->GetAllOfferWallPointsEvent, this, PluginManager::GetAllOfferWallPointsEvent);
    PassOn(freePoints->FailToGetOfferWallPointsEvent, this, PluginManager::FailToGetOfferWallPointsEvent);
}

void PlatformPluginManager::FollowConfiguration() {
    PublisherConfig& remote = PublisherConfig::Instance();
    remote.AllConfigXmlsInterpretationEvent.Add(this, &PlatformPluginManager::AllConfigXmlsInterpretation);
    remote.RefreshConfigFailEvent.Add(this, &PlatformPluginManager::ConfigXmlReadFail);
    // Each list replaces the one before. InitProvider reads it at the start of a partner, so it
    // does not stop one that already runs.
    remote.BlockProvidersEvent.Add(this, [this](const Texts& tags) { blockedProviders = tags; });
    remote.LoadSequencesEvent.Add(mainParameters.Get(), &MainParameters::LoadSequences);
    remote.TryShowFirstCPEvent.Add(mainParameters.Get(), &MainParameters::TryShowFirstCrossPromo);
    remote.InitDefaultXmlParamsEvent.Add(reminders.Get(), &ServerReminders::LoadDefaultNotification);
    // Last, so that no answer can come before its handler is there.
    remote.StartLoadingConfigXml();
}

void PlatformPluginManager::IsInitialized() {
    NoteReadiness("IsInitialized", isInitialized);
    // Read before the flag is set, so this can be true for the first call alone. If the
    // configuration was read earlier, SetXmlWasRead found isInitialized false and did nothing
    // more; this call then goes on. If not, SetXmlWasRead will.
    bool wasWaitedFor = PublisherConfig::Instance().XmlWasRead() && !isInitialized;
    isInitialized = true;
    if (wasWaitedFor) WaitForCrossPromotion();
}

void PlatformPluginManager::SetXmlWasRead() {
    NoteReadiness("SetXmlWasRead", isInitialized);
    // The mirror of IsInitialized, with the old value read before it is replaced. A second
    // configuration finds XmlWasRead true, so the start is not gone through again.
    bool wasWaitedFor = !PublisherConfig::Instance().XmlWasRead() && isInitialized;
    PublisherConfig::Instance().SetXmlWasRead();
    if (wasWaitedFor) WaitForCrossPromotion();
}

void PlatformPluginManager::WaitForCrossPromotion() {
    Handle<PMCrossPromoMechanism> mechanism = PMCrossPromoMechanism::Instance();
    if (!mechanism || PMCrossPromoMechanism::IsAfterInitialization()) return OnPluginManagerIsReady();
    crossPromotion = mechanism->CrossPromoAfterInitEvent.Add([this] {
        PMLogger::Info("WaitBeforeCPInit - end", LogPriority::Low);
        // Ended before going on, so that a later raise of the event cannot run the start of the
        // partners again.
        crossPromotion.End();
        OnPluginManagerIsReady();
    });
}

void PlatformPluginManager::OnPluginManagerIsReady() {
    PMLogger::Info(
        [] { return "OnPluginManagerIsReady : at GAME TIME (s): " + engine::ToText(Clock::GameTime()); });
    InitAdProviders();
    exclusions->ExcludePlugins();
    freePoints->InitProviders(providers);
    frameRate->ResetLowest(5, 3); // what the start has cost does not count
    PMLogger::Info([] {
        return "OnPluginManagerIsReady : real TIME since startup = " + engine::ToText(Clock::RealTime());
    });
    PluginManager::PluginManagerIsReadyEvent.Raise();
    std::string icons = PluginManager::GetRemoteParameter("INTERACTIVE_ICONS_URL");
    if (!icons.empty()) interactiveIcons->LoadRemoteIconsList(icons);
    PMCameraController::UpdateCamera();
}

void PlatformPluginManager::AllConfigXmlsInterpretation() {
    PMLogger::Info("AllConfigXmlsInterpretation");
    PublisherConfig& remote = PublisherConfig::Instance();
    remote.ClearRemoteParameters();
    remote.LoadAllConfigsFromStack();
    preferences.SetInt("HAVE_XML_FROM_SERVER", 1);
    // On the first configuration this is false, and OnPluginManagerIsReady starts the partners.
    // From the second on, or after a failed first try, it is true, and new partners have to be
    // started here.
    if (remote.XmlWasRead()) {
        InitAdProviders();
        freePoints->InitProviders(providers);
    }
    mainParameters->SetConfiguration();
    // Follows SetConfiguration, because this call may lead straight to OnPluginManagerIsReady,
    // which already reads remote parameters.
    SetXmlWasRead();
    PluginManager::RefreshConfigSuccessEvent.Raise();
    ConfigurationWasChangedEvent.Raise();
}

void PlatformPluginManager::ConfigXmlReadFail() {
    // A failure counts as an answer too; otherwise the start would wait for ever without a
    // configuration.
    SetXmlWasRead();
    PluginManager::RefreshConfigFailEvent.Raise();
}

bool PlatformPluginManager::IsPluginManagerReady() const {
    // Does not look at the campaigns: while WaitForCrossPromotion still waits, this is already
    // true and PluginManagerIsReadyEvent has not been raised.
    return isInitialized && PublisherConfig::Instance().XmlWasRead();
}

bool PlatformPluginManager::IsConfigDownloaded() const {
    return PublisherConfig::Instance().IsConfigDownloaded();
}

const TextMap& PlatformPluginManager::RemoteParameters() const {
    return PublisherConfig::Instance().RemoteParameters();
}

bool PlatformPluginManager::CanUseBackupXmlServer() const {
    return !EqualsIgnoringCase(ValueOf(localParameters, "disable_backup_xml"), "FALSE");
}

std::string PlatformPluginManager::GetBackupXmlServer() const {
    std::string address(Trim(ValueOf(localParameters, "backup_ftp_url")));
    // A value of " host/dir " gives "host/dir/", one that has its slash stays as it is, and a
    // blank one gives a lone slash.
    return address.ends_with("/") ? address : address + "/";
}

void PlatformPluginManager::SetUserId(const std::string& id) {
    userId = id;
    // Reaches the partners through providers, which StartParts makes, so Initialize must have run.
    // The copy in userId is for later partners: InitProvider hands it to them.
    providers->SetUserId(id);
}

} // namespace PM
