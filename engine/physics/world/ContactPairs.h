#pragma once

#include "engine/physics/Contact.h"

class btPersistentManifold;

namespace engine {

class PhysicsWorld;

// Which bodies and fixed colliders touch, and the hooks that tell it.
class ContactPairs {
public:
    void Find(PhysicsWorld& world); // after a step
    void Tell();

private:
    struct Side {
        std::uint64_t number = 0;
        Handle<SceneObject> object;
        Handle<RigidBody> body;
        Handle<Collider> collider; // only of a side without body
        Vector3 velocity;          // before the solver

        bool IsActive() const { return body ? body->IsActive() : collider && collider->IsActive(); }
    };
    struct Pair {
        std::array<Side, 2> sides;
        std::array<bool, 2> wasTold = {};
        bool isNew = true;
        std::size_t firstPoint = 0; // as seen from the first side
        std::size_t pointCount = 0;
        Vector3 impulse; // on the first side

        auto Key() const { return std::pair(sides[0].number, sides[1].number); }
    };
    struct Touch {
        std::pair<std::uint64_t, std::uint64_t> key;
        int index;
        const btPersistentManifold* points;
        auto operator<=>(const Touch& other) const {
            return std::tie(key, index) <=> std::tie(other.key, other.index);
        }
    };

    void Collect(PhysicsWorld& world);
    void AddPair(PhysicsWorld& world, std::span<const Touch> touches);
    const Pair* Earlier(const std::pair<std::uint64_t, std::uint64_t>& key) const;
    void TellBoth(Pair& pair, Hook hook);
    void TellSide(Pair& pair, int own, Hook hook);

    std::vector<Touch> touches;
    std::vector<Pair> pairs; // by key
    std::vector<Pair> before;
    std::vector<Pair> ended;
    std::vector<ContactPoint> points;
    std::vector<ContactPoint> shownPoints;
};

} // namespace engine
