#include "pluginmanager/platform/AndroidPluginManager.h"

#include "engine/base/Log.h"
#include "engine/scene/Application.h"
#include "pluginmanager/ads/EmptyAdProvider.h"
#include "pluginmanager/ads/OlvexAdsProvider.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/AndroidPauseCollector.h"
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

void AndroidPluginManager::InitUtilityProviders() {
    StartProvider<OlvexAdsProvider>("OlvexAdsProvider", {"STUDIO"});
    facebook = StartProvider<FacebookProvider>("FacebookProvider", {},
                                               {PluginManager::GetLocalParameter("Facebook_appId")});
    gameCenter = Object().CreateChild("GameCenterProivider")->Add<AndroidGameCenterProvider>();
    gameCenter->Initialize(&Object());
    sharing = Object().CreateChild("Sharing")->Add<AndroidSharingProvider>();
    sharing->Initialize(&Object());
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
