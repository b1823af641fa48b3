/*
 * Makes the fields of the start-up settings known to reflection, with ServicesConfig described as
 * a type of its own because ServicesFacadeConfigNode holds one as a field. A new setting needs an
 * entry here too.
 */
#include "framework/core/startup/ServicesFacadeConfigNode.h"

namespace Nembrio::Config {

DESCRIBE(ServicesConfig) {
    c.FIELD(assetsServiceType).FIELD(advertsServiceType).FIELD(audioServiceType).FIELD(dataServiceType);
    c.FIELD(localizationServiceType).FIELD(loggerConfiguratorServiceType).FIELD(pluginsServiceType);
    c.FIELD(stateServiceType).FIELD(storeServiceType).FIELD(dateTimeServiceType);
}

DESCRIBE(ServicesFacadeConfigNode) {
    c.Base<ConfigNode>();
    c.FIELD(initializeCoreAutomatically).FIELD(remoteConfigHandlerTypeName).FIELD(waitForRemoteConfig);
    c.FIELD(servicesConfig).FIELD(ignoredInitializationFailureTypes);
}

} // namespace Nembrio::Config
