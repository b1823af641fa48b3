#pragma once

#include "engine/physics/world/BodyState.h"
#include "engine/physics/world/BulletWorld.h"
#include "engine/physics/world/ContactPairs.h"
#include "engine/physics/world/Joints.h"
#include "engine/physics/world/TrafficWheels.h"
#include "engine/physics/world/TriggerPairs.h"

namespace engine {

// The one physics world: all bodies, colliders and joints of all loaded scenes, and their step.
class PhysicsWorld {
public:
    static PhysicsWorld& Get();

    void Add(RigidBody& body);
    void Remove(RigidBody& body);
    void Add(Collider& collider);
    void Remove(Collider& collider);

    void MarkStale(ColliderState& collider);
    void LayersChanged();
    void CollisionsChanged(BodyState& body);
    void WakeAll();

    // Takes over everything that was written since: poses, measures, layers, owners. Queries call it first.
    void Flush();
    // The body with its mass as it is now.
    BodyState& Current(BodyState& body);

    void Step(float seconds);
    void TellPairs(); // contact and trigger hooks of the last step
    std::int64_t StepNumber() const { return stepNumber; }

    void ShowTruePoses(); // for physics hooks
    void ShowBlends();    // for frame hooks

    BodyState* BodyAbove(const SceneObject& object) const; // the nearest one upwards
    static BodyState* StateOf(const Handle<RigidBody>& body) { return body ? body->state.get() : nullptr; }
    ColliderState* AtSlot(int slot) const { return slots[std::size_t(slot)]; }

    BulletWorld bullet;
    ContactPairs contacts;
    TriggerPairs triggers;
    Joints joints;
    TrafficWheels wheels;

private:
    // What stands on one object.
    struct Node {
        BodyState* body = nullptr;
        std::vector<ColliderState*> colliders;
    };

    PhysicsWorld() = default;
    void Moved(const SceneObject& object);
    void PrepareNewMeshes() const;
    void Refresh(ColliderState& collider);
    void Attach(ColliderState& collider, BodyState* owner);
    void Detach(ColliderState& collider);
    void Move(ColliderState& collider);
    void UpdateLayers(ColliderState& collider);
    void ReownBelow(const SceneObject& object);
    void Leave(const SceneObject& object);
    void SwallowOwnMoves(bool isBlend);

    std::unordered_map<const SceneObject*, Node> nodes;
    std::vector<BodyState*> bodies; // those above first, then by age
    bool isOrderStale = false;
    std::vector<ColliderState*> slots;
    std::vector<int> freeSlots;
    std::vector<Handle<Collider>> stale;
    MoveWatcher watcher;
    std::uint64_t lastNumber = 0;
    std::int64_t stepNumber = 0;
    double lastStepTime = 0;
};

} // namespace engine
