#pragma once

#include "engine/base/Delegate.h"
#include "engine/scene/SceneObject.h"
#include "game/world/pedestrians/INavMeshAgent.h"

namespace Lotmark {

// The people of a manager who are not out in the town. All are made at the start.
class AgentPool {
public:
    using Agent = engine::Handle<INavMeshAgent>;
    using Object = engine::Handle<engine::SceneObject>;

    engine::Delegate<Object(const std::string& path, Object parent)> customInstantiate;

    void Create(NavMeshManager& manager, const Object& poolParent);
    int Count() const { return int(poolList.size()); }
    int InitialCount() const { return initialCount; }

    // None when there is no such person.
    Agent Take(std::string_view agentKey);
    Agent Take() { return TakeAt(0); }
    Agent TakeRandom();
    void Add(Agent agent) { poolList.push_back(agent); }
    void Remove(const INavMeshAgent& agent); // and all who are gone

private:
    Object Instantiate(const std::string& path, const Object& parent) const;
    Agent TakeAt(std::ptrdiff_t index);

    std::vector<Agent> poolList;
    int initialCount = 0;
};

} // namespace Lotmark
