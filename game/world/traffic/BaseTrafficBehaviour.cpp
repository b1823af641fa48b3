#include "game/world/traffic/BaseTrafficBehaviour.h"

#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(BaseTrafficBehaviour) {
    c.Base<Component>().FIELD(frontStopOffset).FIELD(variant).FIELD(isShared);
}

void BaseTrafficBehaviour::Init(bool triggered) {
    if (triggered) routeWrapper->SetTriggeredStartEvent();
}

void BaseTrafficBehaviour::DisableBehaviour() {
    Initialized = false;
    Object().SetActive(false);
}

void BaseTrafficBehaviour::NoticeRoadEnd() {
    // A handler may start it anew, on another route.
    Ref<TrafficRoute> route = routeWrapper->StartingTrafficRoute;
    Ref<SpawnPoint> spawnPoint = routeWrapper->StartingSpawnPoint;
    onPathEnd.Raise(*this, route, spawnPoint);
}

void BaseTrafficBehaviour::SetRaycastInterval(int frequency) {
    framesPerRaycast = frequency;
    framesCount = Random::Shared().Range(0, frequency);
}

// Its crossroad misses it at the next step; a release from here could reach cars that are going with it.
void BaseTrafficBehaviour::OnDestroyed() {
    if (routeWrapper) routeWrapper->SetCurrentGroup(nullptr);
}

} // namespace TrafficSystem
