#include "game/world/pedestrians/NavMeshCrossing.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NavMeshCrossing) {
    c.Base<AgentTrigger>();
}

DESCRIBE(CrossingWithoutLights) {
    c.Base<NavMeshCrossing>();
}

DESCRIBE(CrossingWithLights) {
    c.Base<NavMeshCrossing>().Base<TrafficSystem::IPedestrianCrossing>();
}

void CrossingWithLights::SetCrossingActive(bool active) {
    hasLights = active;
    if (!active) SetGreenLight();
}

void CrossingWithLights::SetGreenLight() {
    isGreenLight = true;
    for (const Handle<INavMeshAgent>& agent : pedestriansInTrigger) {
        if (agent) agent->Move();
    }
}

void CrossingWithLights::OnAgentEnter(INavMeshAgent& agent) {
    if (!hasLights) return agent.Wait(agent.WaitTime());
    if (!isGreenLight) agent.Stop();
}

} // namespace Lotmark
