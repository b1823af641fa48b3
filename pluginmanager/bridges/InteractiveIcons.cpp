/*
 * Hands the registration of icon places to PluginManager and turns scene objects into icons that
 * manage themselves.
 */
#include "pluginmanager/bridges/InteractiveIcons.h"

#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/bridges/CoreUIInteractiveIcon.h"

namespace PM::CoreModule {

bool InteractiveIcons::IsAvailable() const {
    return PluginManager::IsFunctionalityEnable(PMFunctionality::InteractiveIcons);
}

void InteractiveIcons::RegisterSceneInteractiveIcon(int iconId) {
    PluginManager::RegisterSceneInteractiveIcon(iconId);
}

void InteractiveIcons::UnregisterSceneInteractiveIcon(int iconId, float secondsToHide) {
    PluginManager::UnregisterSceneInteractiveIcon(iconId, secondsToHide);
}

void InteractiveIcons::RegisterInteractiveIconPlacement(int x, int y, int size) {
    PluginManager::RegisterInteractiveIconPlace(x, y, size);
}

// The place is named by its position alone, so x and y must be those it was registered with.
void InteractiveIcons::UnregisterInteractiveIconPlacement(int x, int y, float secondsToHide) {
    PluginManager::UnregisterInteractiveIconPlace(x, y, secondsToHide);
}

void InteractiveIcons::InitializeCoreUIInteractiveIcon(engine::SceneObject& iconObject) {
    // The new component does the rest when it starts. The object needs a picture below it and a
    // window above it.
    iconObject.Add<CoreUIInteractiveIcon>();
}

} // namespace PM::CoreModule
