/*
 * Builds people from their templates and hands them out one at a time. Create fills the list, each
 * Take erases its person from it, and he counts as out until Add lists him again. Count()
 * therefore falls while people are out, whereas InitialCount() keeps the number listed when Create
 * finished.
 */
#include "game/world/pedestrians/AgentPool.h"

#include "engine/base/Random.h"
#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "game/world/pedestrians/NavMeshManager.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

void AgentPool::Create(NavMeshManager& manager, const Object& poolParent) {
    const auto& kinds = manager.config->agentsPoolConfig;
    Log::InfoFormat("<color=lime>manager name {0}, count {1}</color>", manager.GetClass().Name(),
                    int(kinds.size()));
    for (const NavMeshAgentConfig::PoolConfig& kind : kinds) {
        if (!customInstantiate) Log::Info("<color=lime>customInstantiate == null</color>");
        for (int i = 0; i < kind.count; ++i) {
            Object made = Instantiate(kind.templatePath, poolParent);
            Agent agent = made ? made->Get<INavMeshAgent>() : nullptr;
            // A template that fails once would fail for the rest of its count too, so one error
            // ends this kind and the loop goes on with the next.
            if (!agent) {
                Log::ErrorFormat("'{0}' is no template of a person.", kind.templatePath);
                if (made) made->Destroy();
                break;
            }
            agent->Initialize(&manager, kind.key);
            Add(agent);
        }
    }
    initialCount = Count();
}

AgentPool::Object AgentPool::Instantiate(const std::string& path, const Object& parent) const {
    if (customInstantiate) return customInstantiate(path, parent);
    Ref<Template> person = resources.Load<Template>(path);
    return person ? person->Create(parent) : nullptr;
}

AgentPool::Agent AgentPool::Take(std::string_view agentKey) {
    auto found = std::ranges::find_if(poolList, [&](const Agent& agent) { return agent->Key() == agentKey; });
    // If nobody matches, the index equals Count() and TakeAt answers null.
    return TakeAt(found - poolList.begin());
}

void AgentPool::Remove(const INavMeshAgent& agent) {
    std::erase_if(poolList, [&](const Agent& listed) { return !listed || listed.Get() == &agent; });
}

AgentPool::Agent AgentPool::TakeRandom() {
    return TakeAt(Random::Shared().Range(0, Count()));
}

AgentPool::Agent AgentPool::TakeAt(std::ptrdiff_t index) {
    // On an empty pool Take() passes 0, which is not below a count of 0, so the caller gets null
    // and must check for it.
    if (index >= Count()) return nullptr;
    Agent agent = poolList[index];
    poolList.erase(poolList.begin() + index);
    return agent;
}

} // namespace Lotmark
