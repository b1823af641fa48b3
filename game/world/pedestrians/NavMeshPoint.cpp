/*
 * Keeps a place on the pavement and spaces out, in real time, the people who appear there.
 */
#include "game/world/pedestrians/NavMeshPoint.h"

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NavMeshPoint) {
    c.Base<AgentTrigger>();
    c.FIELD(cachedNeighbours).FIELD(id).FIELD(isSpawnPoint).FIELD(isEndPoint).FIELD(stay);
    c.FIELD(spawnFrequency).FIELD(neighbourSearchRadius);
}

Vector3 NavMeshPoint::Position() const {
    return Transform().Position();
}

void NavMeshPoint::Configure(int newId, float newSpawnFrequency) {
    id = newId;
    spawnFrequency = newSpawnFrequency;
}

// Asking has an effect: with a frequency of 5, a yes at second 100 means no until the clock has
// passed 105.
bool NavMeshPoint::CanSpawn() {
    if (Clock::RealTime() <= nextSpawnTime) return false;
    nextSpawnTime = Clock::RealTime() + spawnFrequency;
    return true;
}

} // namespace Lotmark
