/*
 * Answers questions about the configuration from PluginManager and relays its refresh event as
 * NewConfigDownloaded.
 */
#include "pluginmanager/bridges/Config.h"

#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

void Config::Initialize() {
    Relay(PluginManager::RefreshConfigSuccessEvent, NewConfigDownloaded);
}

bool Config::IsConfigDownloaded() const {
    return PluginManager::IsConfigDownloaded();
}

bool Config::IsInReview() const {
    return PluginManager::IsInReview();
}

std::string Config::GetParameter(const std::string& key, const std::string& defaultValue) {
    std::string value = PluginManager::GetParameter(key);
    // An empty value counts as missing, so a parameter set to empty text also yields the default.
    return value.empty() ? defaultValue : value;
}

} // namespace PM::CoreModule
