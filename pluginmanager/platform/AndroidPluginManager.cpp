#include "pluginmanager/platform/AndroidPluginManager.h"

#include "engine/base/Log.h"
#include "engine/base/PassOn.h"
#include "engine/scene/Application.h"
#include "pluginmanager/ads/EmptyAdProvider.h"
#include "pluginmanager/ads/OlvexAdsProvider.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/AndroidPauseCollector.h"
#include "pluginmanager/common/AndroidUtilitiesManager.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "pluginmanager/crosspromo/StudioMoreGamesProvider.h"
#include "pluginmanager/services/AndroidGameCenterProvider.h"
#include "pluginmanager/services/AndroidSharingProvider.h"
#include "pluginmanager/services/FacebookProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidPluginManager) {
    c.Base<PlatformPluginManager>();
}

void AndroidPluginManager::Initialize() {
    Object()
        .CreateChild("AndroidPauseCollector")
        ->Add<AndroidPauseCollector>()
        ->PMMakePauseEvent.Add(this, [] { PluginManager::PluginManagerMakePauseEvent.Raise(); });
    InitPlist();
    PlatformPluginManager::Initialize();
}

// What we ship is complete, or the game ends before anybody gets it.
void AndroidPluginManager::InitPlist() {
    const std::string file = "PluginManager/AndroidParams/androidLocalParameters.xml";
    localParameters = PlistLocalConfig::LoadPlistFile(file).value_or(TextMap());
    bool isComplete = PlistLocalConfig::Instance().ParsePlist(localParameters);
    if (isComplete && !localParameters.Contains("Facebook_appId")) {
        LogError("ERROR! Missing value in plist: Facebook_appId");
        isComplete = false;
    }
    if (isComplete) return;
    LogError("ERROR parsing local config for Android! Check config: content/" + file);
    LogError("Application quit!");
    application.Quit(1);
}

template <class T>
Handle<T> AndroidPluginManager::StartProvider(const std::string& name, const Texts& tags, const Texts& ids) {
    Handle<T> provider = Object().CreateChild(name)->Add<T>();
    provider->Initialize(&Object(), ids);
    for (const std::string& tag : tags) providers->Add(tag, provider);
    return provider;
}

void AndroidPluginManager::FollowSocialNetwork() {
    using Events = PluginManager;
    facebook->FalseBackFromBackgroundEvent.Add(this, &AndroidPluginManager::BlockBackFromBackground);
    PassOn(facebook->FacebookIsInitializedEvent, this, Events::FacebookIsInitializedEvent);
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

void AndroidPluginManager::FollowGameServices() {
    using Events = PluginManager;
    gameCenter->FalseBackFromBackgroundEvent.Add(this, &AndroidPluginManager::BlockBackFromBackground);
    PassOn(gameCenter->LoginInGCSuccessfullEvent, this, Events::LoginInGCSuccessfullEvent);
    gameCenter->LoginInGCSuccessfullEvent.Add(this, [] { LogInfo("==== PM Game Center Player ID: known"); });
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
    if (!providers->Started().Contains("MG"))
        StartProvider<StudioMoreGamesProvider>("MoreGamesProvider", {"MG"});
}

bool AndroidPluginManager::TryShowAd(const SharedAd&) {
    return false;
}

bool AndroidPluginManager::TryShowMoreGames(const SharedAd&) {
    return false;
}

} // namespace PM
