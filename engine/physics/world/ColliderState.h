#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/world/Bullet.h"
#include "engine/physics/world/MassProperties.h"

namespace engine {

class BodyState;

// What the world keeps of a collider.
class ColliderState {
public:
    ColliderState(Collider& collider, std::uint64_t number) : collider(collider), number(number) {}

    // Where the collider stands on the object of its body; without one, in the world.
    static PlacedShape Place(const Collider& collider, const SceneObject* bodyObject);
    // With its state when it is in the world.
    static PlacedShape PlaceInWorld(const Collider& collider);

    Pose WorldPose() const;
    Box WorldBounds() const;
    bool CanCollide() const; // its body may have left all contacts
    static const ColliderState* Of(const Collider& collider) { return collider.state.get(); } // or none
    static std::uint64_t NumberOf(const Collider& collider); // 0 while it is not in the world

    Collider& collider;
    const std::uint64_t number; // order of creation
    int slot = -1;              // how contact points remember it
    BodyState* owner = nullptr;
    PlacedShape placed; // on the owner's object, or in the world
    bool isTrigger = false;
    int layer = 0;
    float friction = 0;
    float bounciness = 0;
    bool isStale = false; // waits for PhysicsWorld::Flush
    std::unique_ptr<btCollisionShape> form;
    std::unique_ptr<btCollisionObject> object; // none for the solid parts of a body, which share the body's
};

} // namespace engine
