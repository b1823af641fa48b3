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

void InteractiveIcons::UnregisterInteractiveIconPlacement(int x, int y, float secondsToHide) {
    PluginManager::UnregisterInteractiveIconPlace(x, y, secondsToHide);
}

void InteractiveIcons::InitializeCoreUIInteractiveIcon(engine::SceneObject& iconObject) {
    iconObject.Add<CoreUIInteractiveIcon>();
}

void InteractiveIcons::Show(const std::string& variant) {
    shownVariants.push_back(variant);
    IconsShown.Raise(variant);
}

void InteractiveIcons::Hide(const std::string& variant) {
    std::string hidden = variant; // it may be the list's own entry
    auto entry = std::ranges::find(shownVariants, hidden);
    if (entry != shownVariants.end()) shownVariants.erase(entry);
    IconsHidden.Raise(hidden);
}

} // namespace PM::CoreModule
