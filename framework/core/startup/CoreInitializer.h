#pragma once

#include "engine/reflect/Describe.h"
#include "engine/scene/Routine.h"
#include "framework/core/services/Facades.h"
#include "framework/core/startup/CoreServiceInitializer.h"

namespace Nembrio {

namespace Config {
class ServicesFacadeConfigNode;
}

// Loads the configuration, starts all services one after the other, and stops them in reverse.
class CoreInitializer final : public engine::Described {
    DESCRIBED(CoreInitializer)

public:
    // An object is there for those who know it by this class or interface, or (none) is gone.
    engine::Event<const engine::Class&, const engine::Ref<engine::Described>&> Published;

    void InitializeLocalConfig(); // once per start
    engine::Ref<Config::ServicesFacadeConfigNode> Settings() const;

    void Initialize(std::function<void(bool succeeded)> completion);
    void Deinitialize(bool clearServiceInstances, std::function<void()> completion);

    bool IsInitialized() const { return isInitialized; }
    bool IsInitializing() const { return isInitializing; }

    engine::Ref<engine::Described> GetService(const engine::Class& type) const;
    const std::string& StartTimes() const { return startTimes; } // of the last start, a line per service

private:
    engine::Routine StartAll(std::function<void(bool)> completion);
    engine::Answer<> StartRemoteConfigHandler();
    bool CreateServices();
    bool MayGoOnWithout(const CoreServiceInitializer& failed) const;
    void ReportChangedConfig() const;

    engine::Routine StopAll(bool clearServiceInstances, std::function<void()> completion);
    engine::Answer<> StopRemoteConfigHandler();
    void Forget(bool clearServiceInstances);

    engine::Ref<Config::Config> config;
    engine::Ref<Initialization::IRemoteConfigHandler> remoteConfigHandler;
    std::vector<CoreServiceInitializer> services; // in the order of their start
    std::string startTimes;
    bool isInitialized = false;
    bool isInitializing = false;
    bool isDeinitializing = false;
};

} // namespace Nembrio
