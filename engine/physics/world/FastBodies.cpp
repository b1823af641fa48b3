/*
 * Keeps fast bodies from passing through things in one step. After the step has moved a body, its
 * convex shapes are swept from the old place to the new one, and DeepHit keeps the earliest hit
 * that the rest of the way would enter deeply. The body is then set back to just beyond that hit,
 * while its velocity is left alone.
 */
#include "engine/physics/world/FastBodies.h"

#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

namespace {

constexpr float longestBlindWay = 0.3f; // metres in a step, however thick the body is
constexpr float grazingDepth = 0.1f;    // what a step enters less deeply is left to the contacts
constexpr float sinkingIn = 0.02f;      // so that the next step finds a contact

// The first thing that the shapes of a body would enter deeply on their way.
class DeepHit final : public btCollisionWorld::ConvexResultCallback {
public:
    DeepHit(const btCollisionObject& own, const btVector3& way, float grazing)
        : own(own), way(way), grazing(grazing) {}

    bool needsCollision(btBroadphaseProxy* proxy) const override {
        const auto& other = *static_cast<const btCollisionObject*>(proxy->m_clientObject);
        // checkCollideWith leaves out bodies tied by a joint that allows no collision between
        // them.
        return &other != &own && KindOf(other) != ObjectKind::Trigger && own.checkCollideWith(&other) &&
               ConvexResultCallback::needsCollision(proxy);
    }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& hit, bool isNormalInWorld) override {
        btVector3 normal = hit.m_hitNormalLocal;
        if (!isNormalInWorld) normal = hit.m_hitCollisionObject->getWorldTransform().getBasis() * normal;
        // How far the rest of the way leads into the surface: 2 m straight at a wall, hit at 0.25,
        // gives 1.5 m. Sliding along a floor gives almost nothing.
        float depth = -normal.dot(way) * (1 - hit.m_hitFraction);
        if (depth > grazing) m_closestHitFraction = std::min(m_closestHitFraction, hit.m_hitFraction);
        // After a shallow hit the fraction is unchanged, so the sweep goes on to what lies behind.
        return m_closestHitFraction;
    }

private:
    const btCollisionObject& own;
    btVector3 way;
    float grazing;
};

} // namespace

void StopAtFirstTouch(PhysicsWorld& world, BodyState& body) {
    if (body.body.Detection() == CollisionDetection::Discrete || body.body.IsKinematic()) return;
    btTransform end = body.bullet.getWorldTransform();
    // Takes the new rotation for both ends, so the sweep is a straight move without turning.
    btTransform start(end.getBasis(), ToBullet(body.WorldCentre())); // as of the step before
    btVector3 way = end.getOrigin() - start.getOrigin();
    float length = way.length();
    // A body 0.4 m thick is swept beyond 0.2 m in a step, one 2 m thick beyond 0.3 m.
    if (!body.body.HasCollisions() || length <= std::min(body.Thickness() / 2, longestBlindWay)) return;

    DeepHit hit(body.bullet, way, std::min(grazingDepth, body.Thickness() / 4));
    hit.m_collisionFilterGroup = body.bullet.getBroadphaseHandle()->m_collisionFilterGroup;
    hit.m_collisionFilterMask = body.bullet.getBroadphaseHandle()->m_collisionFilterMask;
    for (int i = 0; i < body.compound.getNumChildShapes(); ++i) {
        const btCollisionShape* shape = body.compound.getChildShape(i);
        if (!shape->isConvex()) continue;
        const btTransform& place = body.compound.getChildTransform(i);
        // All shapes share one result, so the earliest hit of the whole body counts.
        world.bullet.convexSweepTest(static_cast<const btConvexShape*>(shape), start * place, end * place,
                                     hit);
    }
    if (!hit.hasHit()) return;
    // Dividing by the length turns metres into a share of the way: a hit at 0.25 of 2 m stops the
    // body at 0.26.
    end.setOrigin(start.getOrigin() + way * std::min(hit.m_closestHitFraction + sinkingIn / length, 1.0f));
    body.bullet.setWorldTransform(end);
    // Bullet works out the poses between steps from this transform, so it has to move along.
    body.bullet.setInterpolationWorldTransform(end);
}

} // namespace engine
