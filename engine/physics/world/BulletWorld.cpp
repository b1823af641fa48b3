/*
 * Decides which of Bullet's objects may meet and what their contacts are like. The broadphase
 * filter admits pairs of objects, the shape callbacks then compare the layers of single colliders,
 * and the contact callback writes material and slots into the new point. They find their states
 * through user pointers, on shapes for colliders and on objects for bodies. Things added here get
 * a broadphase proxy but do not join Bullet's list of objects, so a step need not go through them.
 */
#include "engine/physics/world/BulletWorld.h"

#include "engine/physics/PhysicsSettings.h"
#include "engine/physics/world/BodyState.h"
#include "engine/physics/world/ColliderState.h"

#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionDispatch/btCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>

namespace engine {

namespace {

const ColliderState* StateOf(const btCollisionShape* shape) {
    return static_cast<const ColliderState*>(shape->getUserPointer());
}

// The collider behind a part of a compound or a triangle of a mesh.
const ColliderState* StateOf(const btCollisionObjectWrapper* part) {
    // A triangle taken from a mesh has no user pointer of its own, so the walk goes up to the mesh
    // that holds it.
    for (; part; part = part->m_parent) {
        if (auto* state = StateOf(part->getCollisionShape())) return state;
    }
    return nullptr;
}

// Bullet knows layers only for whole bodies.
bool MayMeet(const btCollisionShape* a, const btCollisionShape* b) {
    const ColliderState *first = StateOf(a), *second = StateOf(b);
    // A shape without a state, such as the compound itself, cannot be judged here and passes.
    return !first || !second || LayersMeet(first->layer, second->layer);
}

// What slides over a mesh must not catch on the edges between its triangles.
void SmoothSeam(btManifoldPoint& point, const btCollisionObjectWrapper* slider,
                const btCollisionObjectWrapper* face, int part, int triangle) {
    const btVector3& scale = face->getCollisionObject()->getCollisionShape()->getLocalScaling();
    // The product is negative when an odd number of axes is mirrored: (-1, 1, 1) gives -1, while
    // (-1, -1, 1) gives 1 and is just a half turn.
    if (scale.x() * scale.y() * scale.z() < 0) return; // Bullet would take the back for the front
    btVector3 front;
    static_cast<const btTriangleShape*>(face->getCollisionShape())->calcNormal(front);
    front = face->getWorldTransform().getBasis() * front;
    // Bullet leaves alone what comes from behind, and rounding decides that for a push along the face.
    btVector3& normal = point.m_normalWorldOnB;
    // With a facing of -0.05 the normal gets 0.051 of the front added, which lifts its facing to
    // 0.001 before it is normalized. At -0.1 or less the contact does come from behind and stays
    // as it is.
    if (float facing = normal.dot(front); facing > -0.1f && facing < 0.001f)
        normal = (normal + front * (0.001f - facing)).normalized();
    // Bullet expects the triangle first here, so the two change places.
    btAdjustInternalEdgeContacts(point, face, slider, part, triangle);
}

// A triangle of a mesh is always the second of the two.
bool PrepareContact(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                    const btCollisionObjectWrapper* b, int part, int triangle) {
    if (b->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE)
        SmoothSeam(point, a, b, part, triangle);
    const ColliderState *first = StateOf(a), *second = StateOf(b);
    if (!first || !second) return false;
    // These means replace the products that Bullet has put there: frictions of 0.2 and 0.6 give
    // 0.4, not 0.12.
    point.m_combinedFriction = (first->friction + second->friction) / 2;
    point.m_combinedRestitution = (first->bounciness + second->bounciness) / 2;
    point.m_index0 = first->slot;
    point.m_index1 = second->slot;
    return true;
}

bool IsDynamic(const BodyState* body) {
    return body && !body->body.IsKinematic();
}

struct Filter final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
        if (!(a->m_collisionFilterGroup & b->m_collisionFilterMask)) return false;
        if (!(b->m_collisionFilterGroup & a->m_collisionFilterMask)) return false;
        auto& first = *static_cast<const btCollisionObject*>(a->m_clientObject);
        auto& second = *static_cast<const btCollisionObject*>(b->m_clientObject);
        const BodyState *one = BodyOf(first), *other = BodyOf(second);
        // Besides parts of one body this turns away two things without a body, as both are null
        // then. So a fixed trigger does not notice fixed scenery.
        if (one == other) return false;
        bool isMark = KindOf(first) == ObjectKind::Trigger || KindOf(second) == ObjectKind::Trigger;
        // Solids need a dynamic body on at least one side, while a trigger also pairs with a
        // kinematic one. Bullet asks when a pair forms and not again later, so a change of the
        // answer needs new pairs.
        return isMark || IsDynamic(one) || IsDynamic(other);
    }
};

} // namespace

// The kind tells which class the user pointer is cast to, so index and pointer must be set
// together.
BodyState* BodyOf(const btCollisionObject& object) {
    if (KindOf(object) == ObjectKind::Body) return static_cast<BodyState*>(object.getUserPointer());
    return static_cast<ColliderState*>(object.getUserPointer())->owner;
}

bool BulletDispatcher::needsCollision(const btCollisionObject* a, const btCollisionObject* b) {
    // The pair stays in the broadphase, where VisitPairs finds it, but no contacts are computed
    // for it.
    if (KindOf(*a) == ObjectKind::Trigger || KindOf(*b) == ObjectKind::Trigger) return false;
    return btCollisionDispatcher::needsCollision(a, b);
}

// BulletParts is the first base, so the parts exist before Bullet's world takes their addresses.
BulletWorld::BulletWorld() : btDiscreteDynamicsWorld(&dispatcher, &broadphase, &solver, &configuration) {
    static Filter filter;
    broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
    // These callbacks are global to Bullet and thus shared by all worlds. Bullet calls this one
    // for a pair where at least one object carries the custom material flag.
    gContactAddedCallback = PrepareContact;
    gCompoundChildShapePairCallback = MayMeet;
    gCompoundCompoundChildShapePairCallback = MayMeet;
    // Bullet now refreshes the bounds of awake objects alone; what is moved in its sleep needs its
    // bounds set by hand.
    setForceUpdateAllAabbs(false);
    broadphase.setVelocityPrediction(1); // what moves gets a box with room ahead, so few steps need a new one
    setGravity({0, 0, 0});               // BodyState adds it, so that drag comes after all forces
    getDispatchInfo().m_deterministicOverlappingPairs = true;
}

void BulletWorld::Step(float seconds) {
    // Gives kinematic bodies their speed from the way they have moved, so it must come before the
    // solver uses that speed. Going past stepSimulation avoids its division of time into fixed
    // substeps.
    saveKinematicState(seconds);
    internalSingleStepSimulation(seconds);
}

void BulletWorld::AddThing(btCollisionObject& object, const Box& bounds, std::uint32_t layers,
                           std::uint32_t meets) {
    // A new proxy looks for partners at once and the filter reads the object, so its shape, user
    // index and pointer must be set by now.
    object.setBroadphaseHandle(broadphase.createProxy(ToBullet(bounds.Min()), ToBullet(bounds.Max()),
                                                      object.getCollisionShape()->getShapeType(), &object,
                                                      int(layers), int(meets), &dispatcher));
}

void BulletWorld::RemoveThing(btCollisionObject& object) {
    // Must come first: cleaning the pairs destroys the contacts by which the neighbours are found.
    WakeNeighbours(object);
    broadphase.getOverlappingPairCache()->cleanProxyFromPairs(object.getBroadphaseHandle(), &dispatcher);
    broadphase.destroyProxy(object.getBroadphaseHandle(), &dispatcher);
    object.setBroadphaseHandle(nullptr);
}

void BulletWorld::SetBounds(btCollisionObject& object, const Box& bounds) {
    broadphase.setAabb(object.getBroadphaseHandle(), ToBullet(bounds.Min()), ToBullet(bounds.Max()),
                       &dispatcher);
}

void BulletWorld::KeepMoving(btCollisionObject& object) {
    btBroadphaseProxy* proxy = object.getBroadphaseHandle();
    // Each call adds another millimetre, so ten in a row make the box a centimetre larger, until
    // SetBounds gives it its true size again.
    const btVector3 roomier = proxy->m_aabbMax + btVector3(1e-3f, 1e-3f, 1e-3f); // or it would not count
    broadphase.setAabb(proxy, proxy->m_aabbMin, roomier, &dispatcher);
}

void BulletWorld::SetLayers(btCollisionObject& object, std::uint32_t layers, std::uint32_t meets,
                            bool force) {
    btBroadphaseProxy* old = object.getBroadphaseHandle();
    bool isSame = old->m_collisionFilterGroup == int(layers) && old->m_collisionFilterMask == int(meets);
    // The filter also asks whether a body is kinematic, which the layers do not show; force makes
    // new pairs for such a change.
    if (isSame && !force) return;
    WakeNeighbours(object);
    // Copied before the proxy that holds them is destroyed. The new proxy then passes the filter
    // again with each possible partner.
    Box bounds = Box::FromMinMax(FromBullet(old->m_aabbMin), FromBullet(old->m_aabbMax));
    broadphase.getOverlappingPairCache()->cleanProxyFromPairs(old, &dispatcher);
    broadphase.destroyProxy(old, &dispatcher);
    AddThing(object, bounds, layers, meets);
}

void BulletWorld::ForgetContacts(btCollisionObject& object) {
    // The pairs themselves stay and merely lose their stored contacts, so the next step computes
    // these afresh at the new place.
    broadphase.getOverlappingPairCache()->cleanProxyFromPairs(object.getBroadphaseHandle(), &dispatcher);
}

void BulletWorld::WakeNeighbours(const btCollisionObject& object) {
    VisitContacts([&](const btPersistentManifold& contact) {
        // Bullet keeps a contact record for bounds that overlap too; without points in it nothing
        // touches.
        if (contact.getNumContacts() == 0) return;
        if (contact.getBody0() == &object) contact.getBody1()->activate();
        if (contact.getBody1() == &object) contact.getBody0()->activate();
    });
}

} // namespace engine
