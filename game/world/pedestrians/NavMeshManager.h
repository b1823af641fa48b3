#pragma once

#include "engine/scene/Routine.h"
#include "game/world/pedestrians/AgentPool.h"
#include "game/world/pedestrians/NavMeshAgentConfig.h"

#include <set>

namespace engine {
class Collider;
}

namespace Lotmark {

class NavMeshPointsContainer;
class StepAside;

// Puts people from its pool onto the points around the player's car. Its settings stand under the name of its
// class. Make one, then call Initialize.
class NavMeshManager : public engine::Described {
    DESCRIBED(NavMeshManager)

public:
    using Points = std::vector<engine::Handle<NavMeshPoint>>;

    engine::Ref<NavMeshAgentConfig> config;
    AgentPool Pool;
    std::vector<engine::Handle<INavMeshAgent>> activeAgents; // people enter and leave it themselves
    int maxActiveAgents = 0;
    engine::Handle<NavMeshPointsContainer> pointsContainer;

    virtual void Initialize();
    virtual void Deinitialize(); // destroys the people

    // The car touches a person. True when it runs him over; at walking pace he makes room, if he can.
    [[nodiscard]] bool Touch(const engine::Collider& car, const engine::Handle<StepAside>& person) const;
    void ReportOnce(const std::string& error); // in each level, however many people run into it

protected:
    virtual void SetPointsContainerRef();
    virtual void GameplayState_LevelLoaded();
    virtual void CreateAgentsPool();
    virtual engine::Routine SpawnRoutine();
    virtual void DespawnAgents() {}
    virtual void GetSpawnPoints(Points& candidates);
    virtual void OnLevelUnload();

    void StopSpawning() { spawning.Stop(); }

    engine::Handle<engine::SceneObject> agentsParent; // set before Initialize

private:
    void SpawnOne();

    engine::RunningRoutine spawning;
    Points spawnpoints;
    std::set<std::string> reported;
};

} // namespace Lotmark
