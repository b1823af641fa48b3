#pragma once

#include "engine/base/Quaternion.h"
#include "engine/base/Vector3.h"

namespace engine {
class RigidBody;
class Transform;
} // namespace engine

namespace Lotmark {

// Where an object is in the world, and how it moves.
struct BodyRecord {
    engine::Vector3 position;
    engine::Quaternion rotation;
    engine::Vector3 velocity;
    engine::Vector3 angularVelocity;

    static BodyRecord Of(const engine::Transform& object, const engine::RigidBody* body);
    // The pose so many seconds later, on the way to the next one, with this one's velocities. Before a leap,
    // and without a next one, it goes on as it went.
    BodyRecord Towards(const BodyRecord& next, float progress, float seconds) const;

    void Place(engine::Transform& object, engine::RigidBody* body) const;
    void SetGoing(engine::RigidBody& body) const;
};

} // namespace Lotmark
