#pragma once

#include "game/world/pedestrians/AgentTrigger.h"
#include "game/world/roads/IPedestrianCrossing.h"

namespace Lotmark {

// A zebra. Its trigger reaches a step onto the pavement, where people stop.
class NavMeshCrossing : public AgentTrigger {
    DESCRIBED(NavMeshCrossing)

protected:
    // Somebody whom a car has moved off it comes back from the road, where he must not stop.
    bool IsAtKerb(const INavMeshAgent& agent) const;
};

// People pause at its kerb.
class CrossingWithoutLights final : public NavMeshCrossing {
    DESCRIBED(CrossingWithoutLights)

protected:
    void OnAgentEnter(INavMeshAgent& agent) override;
};

// People wait at its kerb for green; while its lights are off they only pause.
class CrossingWithLights final : public NavMeshCrossing, public TrafficSystem::IPedestrianCrossing {
    DESCRIBED(CrossingWithLights)

public:
    bool IsGreenLight() const { return isGreenLight; }
    void SetCrossingActive(bool active) override;
    void SetRedLight() override { isGreenLight = false; }
    void SetGreenLight() override;

protected:
    void OnAgentEnter(INavMeshAgent& agent) override;
    void OnAgentExit(INavMeshAgent& agent) override;

private:
    void Forget(INavMeshAgent& agent);

    bool isGreenLight = false;
    bool hasLights = false;
    std::vector<engine::Handle<INavMeshAgent>> movedOff; // by a car while they waited; green tells them too
};

} // namespace Lotmark
