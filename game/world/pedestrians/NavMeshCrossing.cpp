/*
 * Makes people stop at the kerb of a zebra, for a fixed time without lights or until green with
 * them.
 */
#include "game/world/pedestrians/NavMeshCrossing.h"

#include "engine/physics/BoxCollider.h"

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

bool NavMeshCrossing::IsAtKerb(const INavMeshAgent& agent) const {
    constexpr float width = 1; // metres, half of them on the road
    const float end = Get<BoxCollider>()->Size().x / 2;
    // In a box 8 metres long the ends lie at 4 from the middle, so he is at the kerb beyond 3 on
    // either side.
    return std::abs(Transform().ToLocal(agent.Position()).x) > end - width;
}

void CrossingWithoutLights::OnAgentEnter(INavMeshAgent& agent) {
    if (IsAtKerb(agent)) agent.Wait(agent.WaitTime());
}

void CrossingWithLights::SetCrossingActive(bool active) {
    hasLights = active;
    // Green releases those who are waiting; with the lights off no later change might do it.
    if (!active) SetGreenLight();
}

void CrossingWithLights::SetGreenLight() {
    // Set before anyone moves, so that whoever leaves the trigger now is not put into movedOff.
    isGreenLight = true;
    for (const Handle<INavMeshAgent>& agent : pedestriansInTrigger) {
        if (agent) agent->Move();
    }
    // Takes the list away first, because Forget erases from movedOff and would disturb the loop.
    for (const Handle<INavMeshAgent>& agent : std::exchange(movedOff, {})) {
        if (!agent) continue;
        Forget(*agent);
        agent->Move();
    }
}

void CrossingWithLights::OnAgentEnter(INavMeshAgent& agent) {
    if (!IsAtKerb(agent)) return;
    if (!hasLights) return agent.Wait(agent.WaitTime());
    if (!isGreenLight) agent.Stop();
}

void CrossingWithLights::OnAgentExit(INavMeshAgent& agent) {
    // Despawning also ends in this hook, and only somebody still active and standing needs to be
    // told of green later.
    if (isGreenLight || !agent.IsAgentActive() || !agent.IsStopped()) return;
    movedOff.push_back(&agent);
    agent.Despawned.Add(this, &CrossingWithLights::Forget);
}

void CrossingWithLights::Forget(INavMeshAgent& agent) {
    std::erase(movedOff, Handle<INavMeshAgent>(&agent));
    agent.Despawned.Remove(this, &CrossingWithLights::Forget);
}

} // namespace Lotmark
