/*
 * Lists the values and fields of the obstacle settings by name for reflection. A member added in
 * the header is not described until it is listed here too, and a renamed one must be renamed here.
 */
#include "game/common/config/PhysicalObstacleSettings.h"

#include "engine/reflect/Describe.h"

namespace Lotmark {

DESCRIBE(PhysicsInitTime) {
    c.VALUE(START).VALUE(LEVEL_LOADED).VALUE(ONTRIGGER).VALUE(MANUAL).VALUE(NEVER);
}

DESCRIBE(PhysicalObstacleSettings) {
    c.FIELD(id).FIELD(obstaclesTransparentMaterial).FIELD(fadeOutOnTriggerExit);
    c.FIELD(objectMassMultiplier).FIELD(dragMultiplier).FIELD(thresholdImpactMultiplier);
}

DESCRIBE(GlobalPhysicalObstacleSettings) {
    c.FIELD(massFactor).FIELD(triggerSizeRange).FIELD(dragFactors).FIELD(layers).FIELD(tagToTrigger);
    c.FIELD(obstaclesTransparentShader).FIELD(timeToStartFadeOut).FIELD(fadingTime);
    c.FIELD(initTime).FIELD(constTriggerOffset);
}

} // namespace Lotmark
