#include "pluginmanager/api/ConfigurationApi.h"

#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

using namespace engine;

std::string ConfigurationApi::GetParameter(std::string_view key) {
    std::string value = GetRemoteParameter(key);
    return value.empty() ? GetLocalParameter(key) : value;
}

std::string ConfigurationApi::GetRemoteParameter(std::string_view key) {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform ? ValueOf(platform->RemoteParameters(), key) : "";
}

std::string ConfigurationApi::GetLocalParameter(std::string_view key) {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform ? ValueOf(platform->LocalParameters(), key) : "";
}

std::string ConfigurationApi::GetLocalParameterKey(std::string_view value) {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    if (!platform) return "";
    for (const auto& [key, itsValue] : platform->LocalParameters()) {
        if (itsValue == value) return key;
    }
    return "";
}

void ConfigurationApi::RefreshConfig() {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->mainParameters->RefreshConfig();
}

void ConfigurationApi::RefreshConfig(const std::string& configUrl) {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->mainParameters->RefreshConfig(configUrl);
}

void ConfigurationApi::RefreshConfig(const TextMap& config) {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->mainParameters->RefreshConfig(config);
}

bool ConfigurationApi::IsInReview() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform && platform->mainParameters->IsInReview();
}

bool ConfigurationApi::IsInTier(const std::string&) {
    return false;
}

bool ConfigurationApi::IsFunctionalityEnable(PMFunctionality functionality) {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform && platform->mainParameters->IsFunctionalityEnable(functionality);
}

bool ConfigurationApi::IsFunctionalityEnableInReview(PMFunctionality functionality) {
    return IsFunctionalityEnable(functionality);
}

void ConfigurationApi::SetUserId(const std::string& userId) {
    if (Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance())
        platform->SetUserId(userId);
}

} // namespace PM
