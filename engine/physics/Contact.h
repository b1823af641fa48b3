#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

namespace engine {

// One place where two solid colliders touch.
struct ContactPoint {
    Vector3 position;
    Vector3 normal;       // towards the own side
    float separation = 0; // metres, negative when they overlap
    Handle<Collider> own;
    Handle<Collider> other;
};

// What OnContactEnter, -Stay and -Exit are told. Valid inside the hook only.
struct Contact {
    Handle<SceneObject> object;   // the other body's, else the other collider's; none once it is destroyed
    Handle<RigidBody> body;       // the other one; none for fixed scenery
    Handle<Collider> ownCollider; // of the first point
    Handle<Collider> otherCollider;
    std::span<const ContactPoint> points; // none at the exit
    Vector3 relativeVelocity; // of the other side as seen from the own one, before they slowed each other
    Vector3 impulse;          // on the own side in this step, N·s
};

} // namespace engine
