/*
 * Destroys the whole object of every PhysicalObstacle found in the scenes, not just the component;
 * the method is also registered by name in the description.
 */
#include "tools/debug/panels/UIObstaclesPanel.h"

#include "engine/scene/Scene.h"
#include "game/world/props/PhysicalObstacle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIObstaclesPanel) {
    c.Base<Component>().METHOD(RemovePhysicalObstacles);
}

void UIObstaclesPanel::RemovePhysicalObstacles() {
    for (const Handle<PhysicalObstacle>& obstacle : scenes.FindAll<PhysicalObstacle>())
        obstacle->Object().Destroy();
}

} // namespace Lotmark
