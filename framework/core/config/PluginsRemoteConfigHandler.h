#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/IRemoteConfigHandler.h"

namespace Nembrio::Initialization {

// Where the plug-ins' remote values have the patch.
class PluginsRemoteHandlerConfig : public Config::ConfigNode {
    DESCRIBED(PluginsRemoteHandlerConfig)

public:
    static constexpr std::string_view DefaultConfigKey = "PluginsRemoteHandlerConfig";
    std::string Key() const override { return std::string(DefaultConfigKey); }

    std::string coreDiffKey = "CORE_CONFIG_DIFF"; // empty turns patches off
};

// Applies and stores the patch among the plug-ins' remote values: once the game has started, and after each
// download.
class PluginsRemoteConfigHandler : public engine::Described, public IRemoteConfigHandler {
    DESCRIBED(PluginsRemoteConfigHandler)

public:
    void Initialize(std::function<void()> callback) override;
    void Deinitialize(std::function<void()> callback) override;

private:
    void OnCoreInitialized();
    void OnPluginsInitialized();
    void TryPatch();

    std::string coreDiffKey;
    engine::Subscription coreInitialized, pluginsInitialized, downloaded;
};

} // namespace Nembrio::Initialization
