#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Learns from the publisher's server which of his games are installed on this device, and tells it that this
// one is. Nothing is sent before the player agrees to statistics.
class PMIOSApplicationInfo : public engine::Component {
    DESCRIBED(PMIOSApplicationInfo)

public:
    inline static engine::Event<> RegisteredAppsUpdatedEvent; // the list was read, or could not be

    static bool IsInitialized() { return isInitialized; }
    static bool RegisteredAppsUpdated() { return registeredAppsUpdated; }
    static bool AppIsInstalled(const std::string& appId);
    static void UpdateRegisteredApps();

    void Initialize(engine::Handle<engine::SceneObject> parent, const std::string& serverUrl);
    void UpdateInstalledApps() { Start(ReadList()); }
    void UpdateServerAddress() { Start(ChangeServer()); } // to the one that the configuration names now
    void RegisterAppInstallation();

private:
    engine::Routine Begin();
    engine::Routine ReadList();
    engine::Routine ChangeServer();
    bool HasServer();
    void TakeList(const std::string& text);

    std::string serverAddress;

    inline static Texts installedApps; // this one too
    inline static bool isInitialized = false;
    inline static bool registeredAppsUpdated = false;
};

} // namespace PM
