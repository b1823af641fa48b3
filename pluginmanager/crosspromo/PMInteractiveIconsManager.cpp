#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"

namespace PM {

using namespace engine;

DESCRIBE(PMInteractiveIconsManager) {
    c.Base<Component>();
}

Handle<PMInteractiveIconsManager> PMInteractiveIconsManager::Instance() {
    return nullptr;
}

void PMInteractiveIconsManager::Initialize(Handle<SceneObject> parent) {
    Object().SetParent(parent, false);
}

void PMInteractiveIconsManager::LoadRemoteIconsList(const std::string&) {}

void PMInteractiveIconsManager::SetRefreshTime(float) {}

int PMInteractiveIconsManager::GetAvailableIconsCount() const {
    return 0;
}

int PMInteractiveIconsManager::GetAlternativesCount(const std::string&) const {
    return 0;
}

void PMInteractiveIconsManager::RegisterIconPlace(int, int, int) {}

void PMInteractiveIconsManager::RegisterSceneInteractiveIcon(int) {}

void PMInteractiveIconsManager::RegisterCoreIcon(Handle<IInteractiveIcon>) {}

void PMInteractiveIconsManager::UnregisterIconPlace(int, int, float) {}

void PMInteractiveIconsManager::UnregisterSceneInteractiveIcon(int, float) {}

void PMInteractiveIconsManager::UnregisterCoreIcon(Handle<IInteractiveIcon>, float) {}

void PMInteractiveIconsManager::UnregisterAllIconPlaces(float) {}

} // namespace PM
