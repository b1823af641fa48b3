#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// The settings of one manager of people.
class NavMeshAgentConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(NavMeshAgentConfig)

public:
    // One kind of person.
    struct PoolConfig {
        std::string key;
        std::string templatePath;
        int count = 0;
    };

    static constexpr const char* defaultKey = "defaultNavmeshConfig";
    static engine::Ref<NavMeshAgentConfig> Config();

    std::string key;
    bool agentsEnabled = true;
    std::vector<PoolConfig> agentsPoolConfig;
    int agentsUpdateInterval = 10;  // frames between two updates of a person's animation
    bool brakkarMode = false;       // people can be hit; else the car drives through them
    float sqrCollisionTreshold = 1; // the square of the speed, in metres per second, below which it is no hit

    // Seconds.
    float idleTime = 3;           // before his first step
    float waitTimeOnCrossing = 3; // at each point and zebra
    float timeToDespawnWhenNotRendered = 0;

    // Metres from the player's car.
    float spawnRangeFromPlayer = 10;
    float minSpawnDistnace = 5;
    float spawnInViewDistance = 0; // from which on nobody notices; nearer only out of his sight

    // For the people that a room shares.
    int agentsPoolCount = 0;
    std::string AgentCountPropertyKey = "agentsCount";
    std::string playerLayer;
    std::string agentLayer;

    bool debugMode = false; // a configuration may set it; nothing depends on it

    std::string Key() const override { return key; }
};

} // namespace Lotmark
