#pragma once

#include "engine/physics/Queries.h"

namespace engine {
class RigidBody;
}
namespace TrafficSystem {
class SpawnPoint;
}

namespace Lotmark::Multiplayer {

// Finds room for a car.
class MultiplayerSpawnHelper {
public:
    using Point = engine::Ref<TrafficSystem::SpawnPoint>;

    static constexpr float overlapRadius = 4; // metres around a point that must be free

    // The nearest point with nothing of these layers around it but the own body, or none.
    static Point GetCollisionFreeSpawnPoint(const engine::Vector3& position, engine::LayerMask mask,
                                            std::vector<Point> points, engine::Handle<engine::RigidBody> own);
    // Among those of the town's traffic.
    static Point GetCollisionFreeSpawnPoint(const engine::Vector3& position, engine::LayerMask mask,
                                            engine::Handle<engine::RigidBody> own);

    // The position itself unless another player of the open world stands there. Beside him both see each
    // other.
    static engine::Vector3 PlaceBesideOthers(const engine::Vector3& position,
                                             const engine::Quaternion& rotation);
};

} // namespace Lotmark::Multiplayer
