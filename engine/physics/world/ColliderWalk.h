#pragma once

#include "engine/physics/Queries.h"
#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

// Calls the visitor with each collider that an object of Bullet stands for.
template <class Visitor>
void VisitColliders(const btCollisionObject& object, const Visitor& visitor) {
    if (KindOf(object) != ObjectKind::Body)
        return visitor(*static_cast<ColliderState*>(object.getUserPointer()));
    for (ColliderState* collider : BodyOf(object)->colliders) {
        if (!collider->isTrigger && collider->form) visitor(*collider);
    }
}

// A ray, or a ball with a radius, along a direction of length 1: one hit for each collider that is accepted,
// in no order. `length` may be shortened by the visitor.
template <class Accepts, class Visitor>
void VisitHits(PhysicsWorld& world, const Vector3& from, float radius, const Vector3& direction,
               float& length, bool backFaces, const Accepts& accepts, const Visitor& visitor) {
    world.bullet.VisitAlong(from, radius, direction, length, [&](const btCollisionObject& object) {
        VisitColliders(object, [&](ColliderState& collider) {
            if (!accepts(collider)) return;
            Pose pose = collider.WorldPose();
            ShapeHit hit;
            if (!collider.placed.shape.Cast(pose.ToLocal(from), radius, pose.rotation.Inverse() * direction,
                                            length, backFaces, hit)) {
                return;
            }
            visitor(RayHit{pose.ToWorld(hit.point), pose.rotation * hit.normal, hit.distance,
                           &collider.collider});
        });
    });
}

template <class Accepts>
bool CastToNearest(PhysicsWorld& world, const Vector3& from, float radius, const Vector3& direction,
                   float length, bool backFaces, const Accepts& accepts, RayHit& nearest) {
    bool isHit = false;
    VisitHits(world, from, radius, direction, length, backFaces, accepts, [&](const RayHit& hit) {
        if (isHit && hit.distance >= length) return;
        isHit = true;
        length = hit.distance;
        nearest = hit;
    });
    return isHit;
}

} // namespace engine
