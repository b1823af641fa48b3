#include "pluginmanager/platform/PlatformPluginManager.h"

#include "engine/base/Clock.h"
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
#include "pluginmanager/config/RemoteConfig.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/platform/Exclusions.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/OtherAdverts.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "pluginmanager/platform/ServerReminders.h"
#include "pluginmanager/platform/Sessions.h"
#include "pluginmanager/services/PMAdTracker.h"
#include "pluginmanager/services/PMRewardForCode.h"
#include "pluginmanager/toolkit/PMCameraControler.h"

namespace PM {

using namespace engine;

DESCRIBE(PlatformPluginManager) {
    c.Base<Component>();
}

Handle<PlatformPluginManager> PlatformPluginManager::Instance() {
    Handle<PluginManager> manager = PluginManager::Instance();
    return manager ? manager->Platform() : nullptr;
}

void PlatformPluginManager::OnCreated() {
    providerStart = Object().Add<ProviderStart>();
    mainParameters = Object().Add<MainParameters>();
    interstitials = Object().Add<InterstitialAdverts>();
    otherAdverts = Object().Add<OtherAdverts>();
    sessions = Object().Add<Sessions>();
    reminders = Object().Add<ServerReminders>();
    exclusions = Object().Add<Exclusions>();
}

void PlatformPluginManager::Initialize() {
    PMLogger::Info("Start PPM init");
    preferences.SetInt("PM_NUMBER_OF_STARTS", preferences.GetInt("PM_NUMBER_OF_STARTS") + 1);
    preferences.SetText("PMLoadedCampaign", "");
    country = ConvertISO3ToISO2(AndroidUtilitiesManager::Instance()->GetISOCountry());
    firstLaunch = IsFirst("PM_FIRST_FIRST");
    firstSession = IsFirst("PM_FIRST_SESSION");

    StartParts();
    FollowConfiguration();
    if (IsFirst("PM_FirstStart")) {
        PMUtils::KestroveSetDate("PM_FirstStartDate", Clock::LocalNow());
        PMUtils::KestroveSetDate("PM_LastRTADate", Clock::LocalNow());
    }
    PMLogger::Info("End PPM init");
}

// True once, in the first run that asks.
bool PlatformPluginManager::IsFirst(std::string_view preference) {
    if (preferences.GetInt(preference) != 0) return false;
    preferences.SetInt(preference, 1);
    return true;
}

void PlatformPluginManager::StartParts() {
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
}

void PlatformPluginManager::FollowConfiguration() {
    RemoteConfig& remote = RemoteConfig::Instance();
    remote.AllConfigXmlsInterpretationEvent.Add(this, &PlatformPluginManager::AllConfigXmlsInterpretation);
    remote.RefreshConfigFailEvent.Add(this, &PlatformPluginManager::ConfigXmlReadFail);
    remote.StartLoadingConfigXml();
}

void PlatformPluginManager::IsInitialized() {
    bool wasWaitedFor = RemoteConfig::Instance().XmlWasRead() && !isInitialized;
    isInitialized = true;
    if (wasWaitedFor) WaitForCrossPromotion();
}

void PlatformPluginManager::SetXmlWasRead() {
    bool wasWaitedFor = !RemoteConfig::Instance().XmlWasRead() && isInitialized;
    RemoteConfig::Instance().SetXmlWasRead();
    if (wasWaitedFor) WaitForCrossPromotion();
}

void PlatformPluginManager::WaitForCrossPromotion() {
    Handle<PMCrossPromoMechanism> mechanism = PMCrossPromoMechanism::Instance();
    if (!mechanism || PMCrossPromoMechanism::IsAfterInitialization()) return OnPluginManagerIsReady();
    crossPromotion = mechanism->CrossPromoAfterInitEvent.Add([this] {
        crossPromotion.End();
        OnPluginManagerIsReady();
    });
}

void PlatformPluginManager::OnPluginManagerIsReady() {
    InitAdProviders();
    exclusions->ExcludePlugins();
    freePoints->InitProviders(providers);
    frameRate->ResetLowest(5, 3); // what the start has cost does not count
    PluginManager::PluginManagerIsReadyEvent.Raise();
    std::string icons = PluginManager::GetRemoteParameter("INTERACTIVE_ICONS_URL");
    if (!icons.empty()) interactiveIcons->LoadRemoteIconsList(icons);
    PMCameraControler::UpdateCamera();
}

void PlatformPluginManager::AllConfigXmlsInterpretation() {
    RemoteConfig& remote = RemoteConfig::Instance();
    remote.ClearRemoteParameters();
    remote.LoadAllConfigsFromStack();
    preferences.SetInt("HAVE_XML_FROM_SERVER", 1);
    if (remote.XmlWasRead()) {
        InitAdProviders();
        freePoints->InitProviders(providers);
    }
    mainParameters->SetConfiguration();
    SetXmlWasRead();
    PluginManager::RefreshConfigSuccessEvent.Raise();
    ConfigurationWasChangedEvent.Raise();
}

void PlatformPluginManager::ConfigXmlReadFail() {
    SetXmlWasRead();
    PluginManager::RefreshConfigFailEvent.Raise();
}

bool PlatformPluginManager::IsPluginManagerReady() const {
    return isInitialized && RemoteConfig::Instance().XmlWasRead();
}

bool PlatformPluginManager::IsConfigDownloaded() const {
    return RemoteConfig::Instance().IsConfigDownloaded();
}

const TextMap& PlatformPluginManager::RemoteParameters() const {
    return RemoteConfig::Instance().RemoteParameters();
}

void PlatformPluginManager::SetUserId(const std::string& id) {
    userId = id;
    providers->SetUserId(id);
}

} // namespace PM
