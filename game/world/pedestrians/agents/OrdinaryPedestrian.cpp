/*
 * Sets the animator's Move parameter and the navigation agent's stop together, so that his legs
 * and his way agree.
 */
#include "game/world/pedestrians/agents/OrdinaryPedestrian.h"

#include "engine/animation/Animator.h"
#include "engine/navigation/NavigationAgent.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(OrdinaryPedestrian) {
    c.Base<BaseNavMeshAgent>();
}

void OrdinaryPedestrian::SetMoving(bool isMoving) {
    animator->Set(ParameterId::Of("Move"), isMoving);
    agent->SetStopped(!isMoving);
}

} // namespace Lotmark
