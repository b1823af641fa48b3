#include "game/multiplayer/session/MultiplayerSpawnHelper.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/world/roads/SpawnPoint.h"
#include "game/world/traffic/TrafficManager.h"

namespace Lotmark::Multiplayer {

using namespace engine;

MultiplayerSpawnHelper::Point MultiplayerSpawnHelper::GetCollisionFreeSpawnPoint(const Vector3& position,
                                                                                 LayerMask mask,
                                                                                 std::vector<Point> points,
                                                                                 Handle<RigidBody> own) {
    std::erase_if(points, [](const Point& point) { return !point || !point->data; });
    std::ranges::stable_sort(points, {},
                             [&](const Point& point) { return Distance(point->Position(), position); });
    QueryFilter others = {.layers = mask, .triggers = false, .ignore = own ? &own->Object() : nullptr};
    auto found = std::ranges::find_if(
        points, [&](const Point& point) { return !OverlapSphere(point->Position(), overlapRadius, others); });
    return found == points.end() ? nullptr : *found;
}

MultiplayerSpawnHelper::Point MultiplayerSpawnHelper::GetCollisionFreeSpawnPoint(const Vector3& position,
                                                                                 LayerMask mask,
                                                                                 Handle<RigidBody> own) {
    return GetCollisionFreeSpawnPoint(position, mask, TrafficSystem::TrafficManager::Instance().SpawnPoints(),
                                      own);
}

} // namespace Lotmark::Multiplayer
