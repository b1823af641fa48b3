#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Nembrio::Config {

// Classes to use for facade services in place of the built-in ones. The start-up reads them by their paths.
struct ServicesConfig {
    std::string assetsServiceType;
    std::string advertsServiceType;
    std::string audioServiceType;
    std::string dataServiceType;
    std::string localizationServiceType;
    std::string loggerConfiguratorServiceType;
    std::string pluginsServiceType;
    std::string stateServiceType;
    std::string storeServiceType;
    std::string dateTimeServiceType;
};

// The settings of the start-up.
class ServicesFacadeConfigNode : public ConfigNode {
    DESCRIBED(ServicesFacadeConfigNode)

public:
    static constexpr std::string_view ConfigKey = "servicesFacade";
    std::string Key() const override { return std::string(ConfigKey); }

    bool initializeCoreAutomatically = true; // on the first use of Core
    std::string remoteConfigHandlerTypeName = "Nembrio.Initialization.PluginsRemoteConfigHandler";
    bool waitForRemoteConfig = false; // services start only when the handler has called back
    ServicesConfig servicesConfig;
    std::vector<std::string> ignoredInitializationFailureTypes; // whose failure never stops the start
};

} // namespace Nembrio::Config
