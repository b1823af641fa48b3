/*
 * Keeps a fast body from passing through thin things: after it has moved, its way from the centre
 * of the step before is cast, and the body is put back to the first solid collider that it meets.
 */
#include "engine/physics/FastBodies.h"

#include "engine/physics/ColliderWalk.h"
#include "engine/physics/PhysicsSettings.h"

namespace engine {

void StopAtFirstTouch(PhysicsWorld& world, BodyState& body) {
    if (body.body.Detection() == CollisionDetection::Discrete || body.body.IsKinematic()) return;
    Vector3 from = body.WorldCentre(); // as of the step before
    btTransform transform = body.bullet.getWorldTransform();
    Vector3 way = FromBullet(transform.getOrigin()) - from;
    float length = way.Length();
    // Short moves need no cast. This also rules out a length of 0, by which the way is divided
    // below.
    if (body.colliders.empty() || length <= body.Thickness() / 2) return;

    LayerMask layers = LayersMetBy(body.body.Object().Layer());
    auto accepts = [&](const ColliderState& collider) {
        return !collider.isTrigger && collider.owner != &body && collider.CanCollide() &&
               layers.Contains(collider.layer);
    };
    RayHit hit;
    if (!CastToNearest(world, from, body.Thickness() / 4, way / length, length, false, accepts, hit)) return;
    // With a way of 2 m and a hit after 0.5 m the body goes a quarter of the way. Its rotation
    // stays.
    transform.setOrigin(ToBullet(from + way * (hit.distance / length)));
    body.bullet.setWorldTransform(transform);
    body.bullet.setInterpolationWorldTransform(transform);
}

} // namespace engine
