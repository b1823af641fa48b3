#pragma once

#include "game/world/pedestrians/AgentTrigger.h"

namespace Lotmark {

// A place on the pavement to which people walk, and from which they go on to a neighbour.
class NavMeshPoint final : public AgentTrigger {
    DESCRIBED(NavMeshPoint)

public:
    std::vector<engine::Handle<NavMeshPoint>> cachedNeighbours;
    int id = 0;
    bool isSpawnPoint = false;
    bool isEndPoint = false;          // who reaches it unseen has gone indoors
    float stay = 0;                   // seconds that people stop here at least
    float spawnFrequency = 5;         // seconds between two who appear here
    float neighbourSearchRadius = 50; // metres, for tools that join points

    int ID() const { return id; }
    engine::Vector3 Position() const;
    void Configure(int newId, float newSpawnFrequency);
    bool CanSpawn(); // a yes uses the point up for a while

protected:
    void OnAgentEnter(INavMeshAgent& agent) override { agent.OnAgentTriggerEnter(id); }

private:
    double nextSpawnTime = 0; // real time
};

} // namespace Lotmark
