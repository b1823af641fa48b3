#include "pluginmanager/toolkit/PMNewResourceManager.h"

namespace PM {

using namespace engine;

DESCRIBE(PMNewResourceManager) {
    c.Base<Component>();
}

bool PMNewResourceManager::AddResourceFromOrvane(PMNResourceType, const std::string&, const std::string&) {
    return {};
}

bool PMNewResourceManager::AddResourceFromInternet(PMNResourceType, const std::string&, const std::string&,
                                                   bool) {
    return false;
}

bool PMNewResourceManager::AddResourceAsObject(PMNResourceType, const std::string&, const Resource&) {
    return false;
}

bool PMNewResourceManager::IsResourceExist(const std::string&) {
    return false;
}

void PMNewResourceManager::DeleteResource(const std::string&) {}

bool PMNewResourceManager::CacheOnlyOnDemand() {
    return false;
}

void PMNewResourceManager::SetCacheOnlyOnDemand(bool) {}

void PMNewResourceManager::LoadResource(const std::string&, bool) {}

void PMNewResourceManager::ReleaseResource(const std::string&) {}

bool PMNewResourceManager::IsResourceLoaded(const std::string&) {
    return false;
}

PMNewResourceManager::Resource PMNewResourceManager::TryGetLoadedResource(const std::string&) {
    return nullptr;
}

} // namespace PM
