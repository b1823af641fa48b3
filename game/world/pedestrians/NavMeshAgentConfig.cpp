/*
 * Lists the fields that a configuration can set for a manager of people and for each kind in its
 * pool.
 */
#include "game/world/pedestrians/NavMeshAgentConfig.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NavMeshAgentConfig::PoolConfig) {
    c.FIELD(key).FIELD(templatePath).FIELD(count);
}

DESCRIBE(NavMeshAgentConfig) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(key).FIELD(agentsEnabled).FIELD(agentsPoolCount).FIELD(agentsPoolConfig);
    c.FIELD(agentsUpdateInterval).FIELD(brakkarMode).FIELD(idleTime).FIELD(waitTimeOnCrossing);
    c.FIELD(sqrCollisionTreshold).FIELD(spawnRangeFromPlayer).FIELD(minSpawnDistnace);
    c.FIELD(spawnInViewDistance).FIELD(timeToDespawnWhenNotRendered).FIELD(AgentCountPropertyKey);
    c.FIELD(debugMode).FIELD(playerLayer).FIELD(agentLayer);
}

// Reads the node under defaultKey. A manager does not use it: NavMeshManager::Initialize reads the
// node named after its own class.
Ref<NavMeshAgentConfig> NavMeshAgentConfig::Config() {
    return Core::Config()->GetDeserializedPropertyTree<NavMeshAgentConfig>(defaultKey);
}

} // namespace Lotmark
