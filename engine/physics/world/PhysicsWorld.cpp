/*
 * Keeps Bullet's world in line with the bodies and colliders of the scene. Components enter
 * through Add; later changes mostly just mark colliders stale, and Flush takes them over before a
 * step or a query, where Refresh either updates a collider in place or rebuilds it through Detach
 * and Attach. Step then runs joints, wheels, bodies and Bullet in a fixed order and finds the
 * contacts and triggers that TellPairs reports. ShowTruePoses and ShowBlends put poses on the
 * objects, and SwallowOwnMoves keeps such writes from counting as new input.
 */
#include "engine/physics/world/PhysicsWorld.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/PhysicsSettings.h"
#include "engine/physics/world/CollisionMeshes.h"
#include "engine/physics/world/FastBodies.h"
#include "engine/scene/Frame.h"

namespace engine {

namespace {

// The initialiser registers the hooks along with the other statics; the value itself carries
// nothing.
[[maybe_unused]] const bool isInFrame = [] {
    Frame::Add(Frame::BeforeStep, 0, [] { PhysicsWorld::Get().ShowTruePoses(); });
    Frame::Add(Frame::Step, 0, [] {
        // With stepsByItself off, neither Step nor TellPairs runs from here, and whoever steps the
        // world has to call both.
        if (physicsSettings.stepsByItself) PhysicsWorld::Get().Step(Clock::StepTime());
    });
    Frame::Add(Frame::StepEnd, 0, [] {
        if (physicsSettings.stepsByItself) PhysicsWorld::Get().TellPairs();
    });
    Frame::Add(Frame::BeforeFrame, 0, [] { PhysicsWorld::Get().ShowBlends(); });
    return true;
}();

// Counts the ancestors: 0 for a root, 2 for a grandchild.
int DepthOf(const SceneObject& object) {
    int depth = 0;
    for (Handle<SceneObject> above = object.Parent(); above; above = above->Parent()) ++depth;
    return depth;
}

} // namespace

PhysicsWorld& PhysicsWorld::Get() {
    // Never deleted, so it outlives all statics that are destroyed at exit.
    static auto& world = *new PhysicsWorld;
    return world;
}

void PhysicsWorld::Add(RigidBody& body) {
    const SceneObject& object = body.Object();
    Node& node = nodes[&object];
    if (node.body) {
        // One that waits for its destruction is no longer found and gives way.
        if (object.Get<RigidBody>().Get() != &body) {
            return LogWarning(object.Path() + " has a body already; the second one does nothing");
        }
        Remove(node.body->body);
    }
    body.state = std::make_unique<BodyState>(body, bullet, ++lastNumber);
    BodyState& state = *body.state;
    // Looked up anew, because Remove above may have erased the node and left the reference
    // dangling.
    nodes[&object].body = &state;
    state.depth = DepthOf(object);
    bodies.push_back(&state);
    isOrderStale = true;
    watcher.Watch(body.Transform());
    // Colliders below may have belonged to a body higher up or to none; the next Flush gives them
    // their new owner.
    ReownBelow(object);
}

void PhysicsWorld::Remove(RigidBody& body) {
    // A second body that Add refused has no state and ends here, without disturbing the first.
    if (!body.state) return;
    BodyState& state = *body.state;
    joints.Forget(state);
    // Walks a copy, since Detach erases from the list itself. Once marked stale, the colliders
    // look for the next body upwards at the next Flush.
    for (ColliderState* collider : std::vector(state.colliders)) {
        Detach(*collider);
        MarkStale(*collider);
    }
    // Cleared before Leave, which erases the node only when nothing stands on it any more.
    nodes[&body.Object()].body = nullptr;
    Leave(body.Object());
    std::erase(bodies, &state);
    body.state.reset();
}

void PhysicsWorld::Add(Collider& collider) {
    if (collider.state) return;
    collider.state = std::make_unique<ColliderState>(collider, ++lastNumber);
    ColliderState& state = *collider.state;
    // A slot stays with its collider until removal and is then reused: with 0 to 4 taken the next
    // collider gets 5, but if 2 has been freed it gets 2. Free slots hold null, which walks over
    // slots must skip.
    if (freeSlots.empty()) {
        freeSlots.push_back(int(slots.size()));
        slots.push_back(nullptr);
    }
    state.slot = freeSlots.back();
    freeSlots.pop_back();
    slots[std::size_t(state.slot)] = &state;
    nodes[&collider.Object()].colliders.push_back(&state);
    watcher.Watch(collider.Transform());
    MarkStale(state);
}

void PhysicsWorld::Remove(Collider& collider) {
    if (!collider.state) return;
    ColliderState& state = *collider.state;
    triggers.Drop(collider);
    Detach(state);
    slots[std::size_t(state.slot)] = nullptr;
    freeSlots.push_back(state.slot);
    std::erase(nodes[&collider.Object()].colliders, &state);
    Leave(collider.Object());
    collider.state.reset();
}

void PhysicsWorld::Leave(const SceneObject& object) {
    auto node = nodes.find(&object);
    // The node has to exist here; both callers have just reached it through nodes.
    if (node->second.body || !node->second.colliders.empty()) return;
    nodes.erase(node);
    watcher.Unwatch(object.Transform());
}

BodyState* PhysicsWorld::BodyAbove(const SceneObject& object) const {
    for (const SceneObject* at = &object; at; at = at->Parent().Get()) {
        auto node = nodes.find(at);
        if (node != nodes.end() && node->second.body) return node->second.body;
    }
    return nullptr;
}

void PhysicsWorld::ReownBelow(const SceneObject& object) {
    for (const Handle<Collider>& collider : object.GetAllBelow<Collider>(true)) {
        if (collider->state) MarkStale(*collider->state);
    }
}

void PhysicsWorld::MarkStale(ColliderState& collider) {
    // One that waits already is not listed twice. The list holds handles, so a collider destroyed
    // before the Flush reads as null there and is skipped.
    if (std::exchange(collider.isStale, true)) return;
    stale.push_back(&collider.collider);
}

void PhysicsWorld::LayersChanged() {
    for (ColliderState* collider : slots) {
        if (collider) MarkStale(*collider);
    }
}

void PhysicsWorld::CollisionsChanged(BodyState& body) {
    body.UpdateLayers();
    for (ColliderState* collider : body.colliders) {
        // Only triggers are left to do: for a solid this call would just repeat the update of the
        // whole body.
        if (collider->isTrigger) UpdateLayers(*collider);
    }
    body.Wake();
}

void PhysicsWorld::WakeAll() {
    for (BodyState* body : bodies) body->Wake();
}

void PhysicsWorld::Flush() {
    // Comes first, because moved objects add their colliders to the stale list that is worked off
    // below.
    watcher.VisitMoved([this](Transform& transform) { Moved(transform.Object()); });
    PrepareNewMeshes();
    // Goes by index and reads the size each time, so an entry added during a Refresh would still
    // be reached before the list is cleared.
    for (std::size_t i = 0; i < stale.size(); ++i) {
        Collider* collider = stale[i].Get();
        if (collider && collider->state) Refresh(*collider->state);
    }
    stale.clear();
}

// A car's takes 10 ms, and a garage shows several at once.
void PhysicsWorld::PrepareNewMeshes() const {
    std::vector<Ref<Mesh>> meshes;
    for (const Handle<Collider>& collider : stale) {
        if (!collider || !collider->state || collider->state->form) continue;
        if (auto shown = As<MeshCollider>(collider)) meshes.push_back(shown->GetMesh());
    }
    CollisionMeshes::Prepare(meshes);
}

BodyState& PhysicsWorld::Current(BodyState& body) {
    Flush();
    body.UpdateMass();
    return body;
}

void PhysicsWorld::Moved(const SceneObject& object) {
    auto found = nodes.find(&object);
    if (found == nodes.end()) return;
    if (BodyState* body = found->second.body) {
        body->ReadObject();
        int depth = DepthOf(object);
        // The object may have a new parent. Only a changed depth makes the next Step sort again.
        isOrderStale |= std::exchange(body->depth, depth) != depth;
    }
    for (ColliderState* collider : found->second.colliders) MarkStale(*collider);
}

void PhysicsWorld::Refresh(ColliderState& collider) {
    collider.isStale = false;
    const Collider& component = collider.collider;
    Ref<PhysicsMaterial> material = component.Material();
    collider.friction = material->friction;
    collider.bounciness = material->bounciness;

    BodyState* owner = BodyAbove(component.Object());
    PlacedShape placed = ColliderState::Place(component, owner ? &owner->body.Object() : nullptr);
    // These four decide what Attach builds, so a change in one needs a rebuild. Pose, layer and
    // material are updated in place.
    bool isSame = collider.form && owner == collider.owner && component.IsTrigger() == collider.isTrigger &&
                  placed.shape == collider.placed.shape;
    bool isMoved = placed.pose != collider.placed.pose;
    // Must precede the new placement: the old one holds the mesh that a Bullet form may still
    // point to, and Detach frees that form.
    if (!isSame) Detach(collider);
    collider.placed = std::move(placed);
    collider.layer = component.Object().Layer();
    if (!isSame) {
        collider.isTrigger = component.IsTrigger();
        return Attach(collider, owner);
    }
    UpdateLayers(collider);
    if (isMoved) Move(collider);
}

// A solid with an owner becomes part of that body. Triggers, and solids without a body, get a
// static collision object of their own, whose user pointer leads back to the collider.
void PhysicsWorld::Attach(ColliderState& collider, BodyState* owner) {
    collider.owner = owner;
    if (owner) owner->colliders.push_back(&collider);
    collider.form = collider.placed.shape.MakeBullet();
    // A shape of no kind stays listed with its owner but has no form, so each later Refresh tries
    // to attach it again.
    if (!collider.form) return;
    collider.form->setUserPointer(&collider);
    if (owner && !collider.isTrigger) return owner->AddSolid(collider);

    collider.object = std::make_unique<btCollisionObject>();
    btCollisionObject& object = *collider.object;
    object.setCollisionShape(collider.form.get());
    object.setWorldTransform(ToBullet(collider.WorldPose()));
    object.setUserPointer(&collider);
    object.setUserIndex(int(collider.isTrigger ? ObjectKind::Trigger : ObjectKind::Solid));
    int flags = btCollisionObject::CF_STATIC_OBJECT | btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;
    // Bullet still finds the contacts of such an object but pushes nothing apart.
    if (collider.isTrigger) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
    object.setCollisionFlags(flags);
    object.forceActivationState(ISLAND_SLEEPING);
    bullet.AddThing(object, collider.WorldBounds(), 0, 0);
    UpdateLayers(collider);
}

void PhysicsWorld::Detach(ColliderState& collider) {
    if (collider.owner) std::erase(collider.owner->colliders, &collider);
    // An object of its own means that it was added alone; a form without one lies in the body. The
    // object leaves Bullet before it is destroyed, and the form goes last because both may point
    // to it.
    if (collider.object) {
        bullet.RemoveThing(*collider.object);
        collider.object.reset();
    } else if (collider.form && collider.owner) {
        collider.owner->RemoveSolid(collider);
    }
    collider.owner = nullptr;
    collider.form.reset();
}

void PhysicsWorld::UpdateLayers(ColliderState& collider) {
    if (!collider.object) return collider.owner ? collider.owner->UpdateLayers() : void();
    bool meets = collider.CanCollide();
    // Layer 3 gives the bit 8; a collider that cannot collide gets 0 twice.
    bullet.SetLayers(*collider.object, meets ? 1u << collider.layer : 0,
                     meets ? LayersMetBy(collider.layer).bits : 0);
}

void PhysicsWorld::Move(ColliderState& collider) {
    if (!collider.object) return collider.owner ? collider.owner->MoveSolid(collider) : void();
    collider.object->setWorldTransform(ToBullet(collider.WorldPose()));
    bullet.SetBounds(*collider.object, collider.WorldBounds());
    // Sleeping bodies would not notice that a solid next to them has moved; a trigger holds
    // nothing up.
    if (!collider.isTrigger) bullet.WakeNeighbours(*collider.object);
}

void PhysicsWorld::Step(float seconds) {
    Flush();
    ++stepNumber;
    if (std::exchange(isOrderStale, false)) {
        // Parents come before children, and the number settles ties the same way each time: depth
        // 0 with number 7 goes before depth 1 with number 2.
        std::ranges::sort(bodies, {},
                          [](const BodyState* body) { return std::pair(body->depth, body->number); });
    }
    for (BodyState* body : bodies) body->UpdateMass();
    joints.Update(*this);
    wheels.Press(*this, seconds);
    // The loops stay separate so that all bodies finish one phase before the next begins, with the
    // wheels acting in between.
    for (BodyState* body : bodies) body->BeginStep(seconds);
    wheels.Hold(seconds);
    for (BodyState* body : bodies) body->GiveSpeed();

    btContactSolverInfo& solver = bullet.getSolverInfo();
    solver.m_numIterations = physicsSettings.SolverIterations();
    solver.m_restitutionVelocityThreshold = physicsSettings.BounceThreshold();
    bullet.Step(seconds);

    for (BodyState* body : bodies) StopAtFirstTouch(*this, *body);
    for (BodyState* body : bodies) body->EndStep();
    joints.Project();
    SwallowOwnMoves(false);
    contacts.Find(*this);
    triggers.Find(*this);
    lastStepTime = GameTime();
}

void PhysicsWorld::TellPairs() {
    contacts.Tell();
    triggers.Tell();
}

void PhysicsWorld::ShowTruePoses() {
    // Writes made by the game must be taken over first: ShowTrue would overwrite them, and
    // SwallowOwnMoves would use up their notices.
    Flush();
    for (BodyState* body : bodies) body->ShowTrue();
    SwallowOwnMoves(true);
}

void PhysicsWorld::ShowBlends() {
    Flush();
    // The share of a step gone since the last one: 0.005 s into a step of 0.02 s gives 0.25. It
    // stays at 1 when the next step is late.
    float t = std::clamp(float((GameTime() - lastStepTime) / Clock::StepTime()), 0.0f, 1.0f);
    for (BodyState* body : bodies) body->ShowBlend(t);
    SwallowOwnMoves(true);
}

// Whatever the world itself has just moved is no write. Only a kinematic body below another one follows it.
void PhysicsWorld::SwallowOwnMoves(bool isBlend) {
    watcher.VisitMoved([this, isBlend](Transform& transform) {
        auto node = nodes.find(&transform.Object());
        // Colliders need no refresh here, as each is placed relative to its body and moves along
        // with it.
        if (node == nodes.end() || !node->second.body) return;
        // A shown pose must not flow back into the body; after a step, the pose on the object is
        // the one to read.
        isBlend ? node->second.body->IgnoreObject() : node->second.body->ReadObject();
    });
}

} // namespace engine
