#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/world/roads/LaneKinds.h"

namespace TrafficSystem {

// The size of a pool on machines of one class.
struct BehaviourPool {
    Performance::DevicePerformanceClass devicePerformance = Performance::DevicePerformanceClass::Slow;
    int behaviourPoolSize = 10;
};

// One kind of car or person, and how many of it a manager keeps.
struct TrafficBehaviourPoolData {
    int variant = 0;
    std::string pathToBehaviourTemplate;
    int defaultBehaviourPool = 0; // for a class that the list does not name
    std::vector<BehaviourPool> behaviourPool;
    bool scriptedOnly = false; // it appears only where a spawn point asks for it
};

// The settings of one manager of cars or people.
class TrafficSystemConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(TrafficSystemConfig)

public:
    std::string key;
    bool thisTrafficEnabled = false;
    PointType trafficPointType = PointType::Control;
    std::vector<TrafficBehaviourPoolData> trafficBehaviourData;

    // Where they come and go, in metres.
    float spawnOptionalBehavioursFromDinstance = 100; // from the player
    float spawnOptionalBehavioursRange = 50;          // beyond that
    float spawnDistanceToOtherBehaviours = 15;
    float minXSpawnDistance = 5;
    float minZSpawnDistance = 10;
    float despawnDistance = 200;
    bool spawnInView = false;
    float spawnInViewDistance = 0;     // from which on nobody notices; nearer only behind houses
    bool makeAllPointsOptional = true; // any point of a lane will do
    int checkPointsPerFrame = 5;
    int maxBehavioursPerGroup = 3;
    int maxActiveBehaviours = 20;

    bool allowsGoRightOnRed = true;
    bool useDisabledRoutes = false;
    std::string pathToAudioResources; // the folder of the horns

    bool useObjectPool = false;
    bool useParentPool = true;
    bool deactivateBehaviour = true; // when it leaves the traffic
    std::string customInstantiateScene;

    std::string Key() const override { return key; }
};

} // namespace TrafficSystem
