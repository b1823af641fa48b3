/*
 * Lists the fields of both types for the engine's descriptions, those of the node on top of its
 * ConfigNode base.
 */
#include "pluginmanager/bridges/PluginsForPluginManagerConfigNode.h"

namespace PM::CoreModule {

DESCRIBE(FacebookConfiguration) {
    c.FIELD(loginPermissions);
}
DESCRIBE(PluginsForPluginManagerConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(facebookConfiguration);
}

} // namespace PM::CoreModule
