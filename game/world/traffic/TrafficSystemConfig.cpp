/*
 * Describes the settings of the traffic managers for reflection, from the whole node down to the
 * pool sizes nested in it.
 */
#include "game/world/traffic/TrafficSystemConfig.h"

#include "game/world/traffic/CarTrafficConfigExtension.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(CarTrafficConfigExtension) {
    c.Base<Component>();
}
// These entries are nested in the behaviourPool list of TrafficBehaviourPoolData, which in turn
// fills trafficBehaviourData of the config.
DESCRIBE(BehaviourPool) {
    c.FIELD(devicePerformance).FIELD(behaviourPoolSize);
}
DESCRIBE(TrafficBehaviourPoolData) {
    c.FIELD(variant).FIELD(pathToBehaviourTemplate).FIELD(defaultBehaviourPool).FIELD(behaviourPool);
    c.FIELD(scriptedOnly);
}
// A setting added to the class must be listed here too, or it stays undescribed. The key is a
// field like the others, and Key() returns it, so the name of a node comes from its data.
DESCRIBE(TrafficSystemConfig) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(key).FIELD(thisTrafficEnabled).FIELD(trafficPointType).FIELD(trafficBehaviourData);
    c.FIELD(spawnOptionalBehavioursFromDinstance).FIELD(spawnOptionalBehavioursRange);
    c.FIELD(spawnDistanceToOtherBehaviours).FIELD(minXSpawnDistance).FIELD(minZSpawnDistance);
    c.FIELD(despawnDistance).FIELD(spawnInView).FIELD(spawnInViewDistance).FIELD(makeAllPointsOptional);
    c.FIELD(checkPointsPerFrame).FIELD(maxBehavioursPerGroup).FIELD(maxActiveBehaviours);
    c.FIELD(allowsGoRightOnRed).FIELD(useDisabledRoutes).FIELD(pathToAudioResources).FIELD(useObjectPool);
    c.FIELD(useParentPool).FIELD(deactivateBehaviour).FIELD(customInstantiateScene);
}

} // namespace TrafficSystem
