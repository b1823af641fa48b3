/*
 * Switches an object on when the condition's answer equals activeStateWithCondition, so with the
 * field off a false condition shows it.
 */
#include "game/ui/visibility/ShowElementWithConditionFullfiled.h"

#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowElementWithConditionFullfiled) {
    c.Base<Component>().FIELD(activeStateWithCondition);
}

void ShowElementWithConditionFullfiled::SetState(bool conditionState) {
    if (!IsDestroyed()) Object().SetActive(conditionState == activeStateWithCondition);
}

} // namespace Lotmark
