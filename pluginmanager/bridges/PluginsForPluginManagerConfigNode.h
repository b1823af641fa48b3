#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/plugins/interfaces/IFacebook.h"

namespace PM::CoreModule {

struct FacebookConfiguration {
    Nembrio::Plugins::Texts loginPermissions; // asked for by a sign-in that names none
};

// The settings of the plug-ins service, where it rests on the plug-in manager.
class PluginsForPluginManagerConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(PluginsForPluginManagerConfigNode)

public:
    static constexpr const char* ConfigKey = "pmPlugins";
    std::string Key() const override { return ConfigKey; }

    FacebookConfiguration facebookConfiguration;
};

} // namespace PM::CoreModule
