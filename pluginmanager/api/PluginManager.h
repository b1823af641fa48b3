#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/api/AdvertsApi.h"
#include "pluginmanager/api/ConfigurationApi.h"
#include "pluginmanager/api/DeviceApi.h"
#include "pluginmanager/api/GameServicesApi.h"
#include "pluginmanager/api/PluginManagerEvents.h"
#include "pluginmanager/api/SocialApi.h"

namespace PM {

class PlatformPluginManager;

// The way to everything that partners offer: static operations, and events for what comes later. The first
// operation starts it, and it then outlives all scenes. Where it is not permitted, no operation starts
// anything and each answers its default.
class PluginManager : public engine::Component,
                      public PluginManagerEvents,
                      public ConfigurationApi,
                      public AdvertsApi,
                      public SocialApi,
                      public GameServicesApi,
                      public DeviceApi {
    DESCRIBED(PluginManager)

public:
    static engine::Handle<PluginManager> Instance();
    static engine::Handle<PluginManager> FindPluginManagerOnScene();
    static bool IsPluginManagerOnScene() { return static_cast<bool>(FindPluginManagerOnScene()); }
    static void StartPluginManager(); // nothing when it runs already

    static bool IsPluginManagerReady();
    static bool IsConfigDownloaded();
    static bool IsFirstSession();
    static bool IsAdVisible();
    static bool DoIHaveNewestVersion();
    static void ChangeConsents();

    // Whether an advert may greet the player who comes back from the background.
    static bool IsBackgroundAdActive();
    static void SetIsBackgroundAdActive(bool isActive);
    // Tells that the player came back, without what the plug-in manager does then.
    static void TriggerBackFromBackground();

    // The last link from the social network that nobody heard. Reading it empties it.
    static std::string FacebookDeepLinkingMessage();
    static void SetFacebookDeepLinkingMessage(std::string link);
    static void OnFacebookDeepLinking(const std::string& link); // the network has led the player here

    engine::Handle<PlatformPluginManager> Platform() const { return platform; }

    void OnDestroyed() override;

private:
    void StartPlatform();

    engine::Handle<PlatformPluginManager> platform;
};

} // namespace PM
