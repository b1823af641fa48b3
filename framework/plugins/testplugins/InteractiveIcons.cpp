/*
 * Logs the registering and unregistering of icons, by id or by position, and drops the size and
 * the seconds to hide, so nothing here is delayed. Only InitializeCoreUIInteractiveIcon touches
 * the scene, by giving the object a component.
 */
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
    // Nothing here looks for a component added earlier, so call this once for each object.
    iconObject.Add<CoreUIInteractiveIcon>();
}

} // namespace Nembrio::TestPlugins
