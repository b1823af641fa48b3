#pragma once

#include "engine/physics/Collider.h"

namespace engine {

// Which colliders a query looks at.
struct QueryFilter {
    LayerMask layers = LayerMask::All();
    std::optional<bool> triggers = std::nullopt; // triggers too; unset: as the physics settings say
    Handle<SceneObject> ignore = nullptr;        // this object with everything below it
};

struct RayHit {
    Vector3 point;
    Vector3 normal;
    float distance = 0;
    Handle<Collider> collider;
};

// Queries see every pose, layer and flag as it is now. Directions may have any length; distances are metres.
// Those that fill a buffer answer how many they found a place for, nearest first; a full buffer keeps the
// nearest.

// The nearest hit. Shapes that hold the start are not hit.
bool Raycast(const Vector3& from, const Vector3& direction, float length, const QueryFilter& filter,
             RayHit& hit);
int RaycastAll(const Vector3& from, const Vector3& direction, float length, const QueryFilter& filter,
               std::span<RayHit> hits);

// A ball that flies along the ray. The nearest form does not hit what the ball touches at the start; the
// other gives it at distance 0 with its nearest point.
bool SphereCast(const Vector3& from, float radius, const Vector3& direction, float length,
                const QueryFilter& filter, RayHit& hit);
int SphereCastAll(const Vector3& from, float radius, const Vector3& direction, float length,
                  const QueryFilter& filter, std::span<RayHit> hits);

// What lies in a box or ball; nearest to its centre first.
bool OverlapBox(const Vector3& centre, const Vector3& halfSize, const Quaternion& rotation,
                const QueryFilter& filter = {});
int OverlapBox(const Vector3& centre, const Vector3& halfSize, const Quaternion& rotation,
               const QueryFilter& filter, std::span<Handle<Collider>> found);
bool OverlapSphere(const Vector3& centre, float radius, const QueryFilter& filter = {});
int OverlapSphere(const Vector3& centre, float radius, const QueryFilter& filter,
                  std::span<Handle<Collider>> found);

// Metres by which two colliders have got into each other; 0 while they only touch. Those that consist of
// triangles have no inside.
float PenetrationDepth(const Collider& a, const Collider& b);

} // namespace engine
