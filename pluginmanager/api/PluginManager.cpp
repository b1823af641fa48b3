/*
 * Starts the plug-in manager on first demand and answers static questions about it. Instance()
 * leads to StartPluginManager(), which builds a lasting root object with the manager and the
 * configuration loader under it, then has StartPlatform() add the editor or Android platform. The
 * file's variables hold the manager, the mark that it was destroyed, and a deep link waiting for a
 * reader. Questions about the platform's state go to PlatformPluginManager::Instance() and have a
 * fixed answer when that is empty.
 */
#include "pluginmanager/api/PluginManager.h"

#include "engine/device/Preferences.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/common/Version.h"
#include "pluginmanager/config/XmlLoader.h"
#include "pluginmanager/platform/AndroidPluginManager.h"
#include "pluginmanager/platform/EditorPluginManager.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/MainParameters.h"

namespace PM {

using namespace engine;

DESCRIBE(PluginManager) {
    c.Base<Component>();
}

namespace {

Handle<PluginManager> runningManager;
bool wasManagerDestroyed = false; // from then on nothing starts it again
std::string unheardDeepLink;

} // namespace

// The handle is empty when starting is not permitted, so callers have to test it.
Handle<PluginManager> PluginManager::Instance() {
    if (!runningManager) StartPluginManager();
    return runningManager;
}

Handle<PluginManager> PluginManager::FindPluginManagerOnScene() {
    return scenes.Find<PluginManager>();
}

void PluginManager::StartPluginManager() {
    bool isPossible = Surroundings::IsPermitted() && !wasManagerDestroyed;
    if (!isPossible || runningManager) return;
    runningManager = FindPluginManagerOnScene();
    if (runningManager) return;

    PMLogger::Info([] { return "Start Plugin Manager v." + std::string(sdkVersion) + " Initialization"; });
    Handle<SceneObject> root = scenes.Active()->Create("PluginManagerStuff");
    root->KeepForGood();
    // Set before StartPlatform() runs, so platform code that calls Instance() meanwhile gets this
    // manager instead of starting a second one.
    runningManager = root->CreateChild("PluginManager")->Add<PluginManager>();
    root->CreateChild("XmlLoader")->Add<XmlLoader>()->Init();
    try {
        runningManager->StartPlatform();
    } catch (...) {
        root->DestroyNow(); // half of it would fail at each later operation
        // Whoever made the operation that triggered the start gets the exception.
        throw;
    }
    PMLogger::Info("Finish Plugin Manager Initialization");
}

void PluginManager::StartPlatform() {
    if (Surroundings::isInEditor)
        platform = Object().CreateChild("EditorPluginManager")->Add<EditorPluginManager>();
    else
        platform = Object().CreateChild("AndroidPluginManager")->Add<AndroidPluginManager>();
    platform->Initialize();
    platform->IsInitialized();
}

void PluginManager::OnDestroyed() {
    // Nothing here resets this, so a late call during shutdown cannot build a new manager.
    wasManagerDestroyed = true;
}

bool PluginManager::IsPluginManagerReady() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform && platform->IsPluginManagerReady();
}

bool PluginManager::IsConfigDownloaded() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform && platform->IsConfigDownloaded();
}

bool PluginManager::IsFirstSession() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform && platform->IsFirstSession();
}

bool PluginManager::IsAdVisible() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform && platform->interstitials->IsAdVisible();
}

bool PluginManager::DoIHaveNewestVersion() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    // With no platform to ask, the answer is true, so a caller has no cause to urge an update.
    return !platform || platform->mainParameters->DoIHaveNewestVersion();
}

void PluginManager::ChangeConsents() {}

bool PluginManager::IsBackgroundAdActive() {
    // An unset preference reads as 1, hence active; a stored 0, or another number such as 2, reads
    // as inactive.
    return preferences.GetInt("PM_BACKGROUND_AD_ACTIVE", 1) == 1;
}

void PluginManager::SetIsBackgroundAdActive(bool isActive) {
    preferences.SetInt("PM_BACKGROUND_AD_ACTIVE", isActive ? 1 : 0);
}

void PluginManager::TriggerBackFromBackground() {
    PMLogger::Info("Trigger BackFromBackgroundEvent");
    BackFromBackgroundEvent.Raise();
}

std::string PluginManager::FacebookDeepLinkingMessage() {
    return std::exchange(unheardDeepLink, "");
}

void PluginManager::SetFacebookDeepLinkingMessage(std::string link) {
    unheardDeepLink = std::move(link);
}

void PluginManager::OnFacebookDeepLinking(const std::string& link) {
    // A link raised to handlers is not stored, and a link already waiting stays as it was. Without
    // handlers the newest replaces the older: after A and then B, B alone is left.
    if (FacebookDeepLinkingEvent.HasHandlers())
        FacebookDeepLinkingEvent.Raise(link);
    else
        unheardDeepLink = link;
}

} // namespace PM
