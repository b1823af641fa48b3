#pragma once

#include "engine/base/Box.h"
#include "engine/base/Handle.h"
#include "engine/base/Quaternion.h"

#include <string>
#include <vector>

namespace engine {
class Collider;
struct Contact;
struct ContactPoint;
} // namespace engine

// What a recording of collisions holds.
namespace Lotmark::Multiplayer {

struct ColliderData {
    std::vector<float> matrix; // from its object to the world, row by row
    engine::Box bounds;        // in the world
    std::string type;
    std::string meshPath;

    static ColliderData Of(const engine::Handle<engine::Collider>& collider);
};

struct ContactPointData {
    engine::Vector3 point;
    engine::Vector3 normal;
    ColliderData thisCollider;
    ColliderData otherCollider;
    float separation = 0;

    static ContactPointData Of(const engine::ContactPoint& contact);
};

struct CollisionInternalData {
    engine::Vector3 impulse;
    engine::Vector3 relativeVelocity;
    ColliderData collider; // the other one
    int contactCount = 0;
    std::vector<ContactPointData> contacts;

    static CollisionInternalData Of(const engine::Contact& collision);
};

// The test box of one car.
struct CollisionData {
    int id = 0;    // of its view
    int frame = 0; // the engine's
    engine::Vector3 position;
    engine::Vector3 center; // seen from the car
    engine::Vector3 size;
    engine::Quaternion rotation;
    std::vector<CollisionInternalData> collisions; // the recorder leaves it empty
};

struct FrameCollisionData {
    int frame = 0; // as the recorder counts
    std::vector<CollisionData> data;
};

} // namespace Lotmark::Multiplayer
