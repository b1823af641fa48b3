#pragma once

#include "engine/physics/world/ColliderState.h"

namespace engine {

class PhysicsWorld;

// Who is inside which trigger, and the hooks that tell what changed.
class TriggerPairs {
public:
    void Find(PhysicsWorld& world); // after a step
    void Tell();
    void Drop(const Collider& collider); // switched off or destroyed: its pairs end untold
    std::vector<Handle<Collider>> Inside(const Collider& trigger) const;

private:
    struct Side {
        std::uint64_t number = 0;
        Handle<Collider> collider;
    };
    struct Pair {
        std::array<Side, 2> sides; // the older one first
        bool isNew = true;
        bool isSuspended = false; // a body inside has its collisions off

        auto Key() const { return std::pair(sides[0].number, sides[1].number); }
    };

    void Collect(PhysicsWorld& world);
    void Test(ColliderState& a, ColliderState& b);
    static void TellBoth(const Pair& pair, Hook hook);
    static void TellSide(Collider& own, Collider& other, Hook hook);

    std::vector<Pair> touching; // by key, as all others
    std::vector<Pair> inside;
    std::vector<Pair> before;
    std::vector<Pair> ended;
    std::vector<Pair> telling; // copies, because hooks may drop pairs
    std::vector<Pair> leaving;
};

} // namespace engine
