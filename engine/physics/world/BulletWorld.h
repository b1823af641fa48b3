#pragma once

#include "engine/base/Box.h"
#include "engine/physics/world/Bullet.h"

namespace engine {

class BodyState;

// What a collision object of Bullet stands for; it lies in the object's user index, the state in its pointer.
enum class ObjectKind { Body = 1, Solid, Trigger };

inline ObjectKind KindOf(const btCollisionObject& object) {
    return ObjectKind(object.getUserIndex());
}
// The body whose collisions the object makes; none for fixed scenery and its triggers.
BodyState* BodyOf(const btCollisionObject& object);

// Triggers only mark who is near.
class BulletDispatcher final : public btCollisionDispatcher {
public:
    using btCollisionDispatcher::btCollisionDispatcher;
    bool needsCollision(const btCollisionObject* a, const btCollisionObject* b) override;
};

// Room for the contacts of a full street. Bullet would reserve four times as much, and takes more from the
// heap where this does not suffice.
struct ContactRoom : btDefaultCollisionConstructionInfo {
    ContactRoom() { m_defaultMaxPersistentManifoldPoolSize = m_defaultMaxCollisionAlgorithmPoolSize = 1024; }
};

// What Bullet's world is made of and must outlive it.
struct BulletParts {
    btDefaultCollisionConfiguration configuration{ContactRoom()};
    BulletDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
};

// Shows a visitor each object that a search of the broadphase finds.
template <class Search, class Visitor>
struct FoundThings final : Search {
    explicit FoundThings(const Visitor& visitor) : visitor(visitor) {}
    bool process(const btBroadphaseProxy* proxy) override {
        visitor(*static_cast<btCollisionObject*>(proxy->m_clientObject));
        return true;
    }
    const Visitor& visitor;
};

// Bullet's world with the rules of this room: layers and materials for each collider, and a step of exactly
// the wanted length.
class BulletWorld final : private BulletParts, public btDiscreteDynamicsWorld {
public:
    BulletWorld();

    void Step(float seconds);

    // Things without a motion of their own: fixed solids and triggers. They cost a step nothing.
    void AddThing(btCollisionObject& object, const Box& bounds, std::uint32_t layers, std::uint32_t meets);
    void RemoveThing(btCollisionObject& object);
    void SetBounds(btCollisionObject& object, const Box& bounds);
    // Bullet takes for scenery what has not moved for two steps, and changing between the two is dear. So
    // this is for what rests for a few steps only.
    void KeepMoving(btCollisionObject& object);
    // The layers that an object lies on and meets; pairs that are no longer allowed end.
    void SetLayers(btCollisionObject& object, std::uint32_t layers, std::uint32_t meets, bool force = false);

    // After a jump: contacts from the old place must not push.
    void ForgetContacts(btCollisionObject& object);
    // Whatever leans on the object notices that it is gone or elsewhere.
    void WakeNeighbours(const btCollisionObject& object);

    template <class Visitor>
    void VisitPairs(const Visitor& visitor) {
        const btBroadphasePairArray& pairs = broadphase.getOverlappingPairCache()->getOverlappingPairArray();
        for (int i = 0; i < pairs.size(); ++i) {
            visitor(*static_cast<btCollisionObject*>(pairs[i].m_pProxy0->m_clientObject),
                    *static_cast<btCollisionObject*>(pairs[i].m_pProxy1->m_clientObject));
        }
    }
    template <class Visitor>
    void VisitContacts(const Visitor& visitor) {
        for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
            visitor(*dispatcher.getManifoldByIndexInternal(i));
        }
    }
    // Objects whose bounds touch the box.
    template <class Visitor>
    void VisitNear(const Box& box, const Visitor& visitor) {
        FoundThings<btBroadphaseAabbCallback, Visitor> callback(visitor);
        broadphase.aabbTest(ToBullet(box.Min()), ToBullet(box.Max()), callback);
    }
    // Objects whose bounds a ball touches on its way along a direction of length 1.
    template <class Visitor>
    void VisitAlong(const Vector3& from, float radius, const Vector3& direction, float length,
                    const Visitor& visitor) {
        FoundThings<btBroadphaseRayCallback, Visitor> callback(visitor);
        for (int axis = 0; axis < 3; ++axis) {
            float speed = direction[axis];
            callback.m_rayDirectionInverse[axis] = speed == 0 ? btScalar(BT_LARGE_FLOAT) : 1 / speed;
            callback.m_signs[axis] = callback.m_rayDirectionInverse[axis] < 0;
        }
        callback.m_lambda_max = length;
        btVector3 reach(radius, radius, radius);
        broadphase.rayTest(ToBullet(from), ToBullet(from + direction * length), callback, -reach, reach);
    }
};

} // namespace engine
