/*
 * Describes a level's scenes and hints to the reflection, under the field names that its data must
 * use.
 */
#include "game/flow/levels/LevelData.h"

#include "engine/reflect/Describe.h"

namespace Lotmark {

DESCRIBE(LevelScene) {
    c.FIELD(name);
}
DESCRIBE(LevelSceneData) {
    c.FIELD(sceneName).FIELD(scene).FIELD(ForceReload).FIELD(SystemPerformanceRequired);
}
DESCRIBE(LevelData) {
    c.FIELD(requiredScenes).FIELD(scenesToReload).FIELD(hints);
}

} // namespace Lotmark
