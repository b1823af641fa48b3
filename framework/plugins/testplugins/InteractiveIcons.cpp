#include "framework/plugins/testplugins/InteractiveIcons.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"
#include "framework/plugins/testplugins/CoreUIInteractiveIcon.h"

namespace Nembrio::TestPlugins {

void InteractiveIcons::RegisterSceneInteractiveIcon(int iconId) {
    Log::InfoFormat("RegisterSceneInteractiveIcon {0}", iconId);
}

void InteractiveIcons::UnregisterSceneInteractiveIcon(int iconId, float) {
    Log::InfoFormat("UnregisterSceneInteractiveIcon {0}", iconId);
}

void InteractiveIcons::RegisterInteractiveIconPlacement(int x, int y, int) {
    Log::InfoFormat("Register interactive icon @ ({0}, {1})", x, y);
}

void InteractiveIcons::UnregisterInteractiveIconPlacement(int x, int y, float) {
    Log::InfoFormat("Unregister interactive icon @ ({0}, {1})", x, y);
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

} // namespace Nembrio::TestPlugins
