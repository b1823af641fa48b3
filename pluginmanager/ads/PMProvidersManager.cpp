#include "pluginmanager/ads/PMProvidersManager.h"

#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/common/Contracts.h"

namespace PM {

using namespace engine;

DESCRIBE(PMProvidersManager) {
    c.Base<Component>();
}

namespace {

Handle<PMProvidersManager> runningProviders;

} // namespace

Handle<PMProvidersManager> PMProvidersManager::Instance() {
    return runningProviders;
}

void PMProvidersManager::Initialize(Handle<SceneObject> parent, Handle<PMBannersMechanism>,
                                    Handle<PlatformPluginManager>) {
    Object().SetParent(parent, false);
    runningProviders = this;
}

void PMProvidersManager::PluginManagerIsStarted() {}

Handle<IProvider> PMProvidersManager::operator[](const std::string& tag) {
    const Handle<IProvider>* found = providers.Find(tag);
    return found ? *found : nullptr;
}

bool PMProvidersManager::ContainsKey(const std::string& tag) {
    return providers.Contains(tag);
}

void PMProvidersManager::Add(const std::string& tag, Handle<IProvider> provider) {
    if (!providers.Contains(tag)) providers.Add(tag, provider);
}

bool PMProvidersManager::IsAlternativeTag(const std::string& tag) {
    return tag != "AA" && runningProviders && !runningProviders->records.Contains(tag);
}

void PMProvidersManager::ExcludeProvider(const std::string& tag) {
    providers.Erase(tag);
    records.Erase(tag);
}

void PMProvidersManager::ExcludeAdProvider(const std::string&) {}

void PMProvidersManager::ExcludeVideoProvider(const std::string&) {}

void PMProvidersManager::ExcludeBannerProvider(const std::string&) {}

void PMProvidersManager::SetUserId(const std::string& userId) {
    for (const auto& [tag, provider] : providers) {
        if (Handle<IProviderWithUserId> withId = As<IProviderWithUserId>(provider)) withId->SetUserId(userId);
    }
}

} // namespace PM
