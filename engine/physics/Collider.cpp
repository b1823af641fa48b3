/*
 * Brings colliders into the physics world and out of it as they are enabled and disabled, and
 * answers questions about where they are. Setters only mark the collider's state as stale; the
 * queries call Flush first, so that they see changes made just before.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/world/ColliderState.h"
#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

DESCRIBE(Collider) {
    c.Name("Collider").Base<Component>().Order(-1000); // others find it in the world
    c.FIELD(isTrigger).FIELD(material);
}

Collider::Collider() = default;
// Defined here, where ColliderState is complete, as the unique_ptr needs that to delete it.
Collider::~Collider() = default;

void Collider::OnEnabled() {
    PhysicsWorld::Get().Add(*this);
}

void Collider::OnDisabled() {
    PhysicsWorld::Get().Remove(*this);
}

void Collider::Changed() {
    // Outside the world there is no state, and so nothing to mark.
    if (state) PhysicsWorld::Get().MarkStale(*state);
}

void Collider::SetTrigger(bool trigger) {
    if (isTrigger == trigger) return;
    isTrigger = trigger;
    Changed();
}

Ref<PhysicsMaterial> Collider::Material() const {
    return material ? material : PhysicsMaterial::Default();
}

void Collider::SetMaterial(Ref<PhysicsMaterial> newMaterial) {
    material = std::move(newMaterial);
    Changed();
}

Handle<RigidBody> Collider::Body() const {
    // Outside the world no owner is known, so the objects above are searched instead.
    if (!state) return Object().GetAbove<RigidBody>(true);
    PhysicsWorld::Get().Flush();
    return state->owner ? &state->owner->body : nullptr;
}

Box Collider::Bounds() const {
    PhysicsWorld::Get().Flush();
    PlacedShape placed = ColliderState::PlaceInWorld(*this);
    return placed.shape.Bounds().Transformed(Matrix4::Pose(placed.pose.position, placed.pose.rotation));
}

Vector3 Collider::ClosestPoint(const Vector3& point) const {
    PhysicsWorld::Get().Flush();
    PlacedShape placed = ColliderState::PlaceInWorld(*this);
    Vector3 nearest;
    // The shape is asked in its own space, so the point goes in through the pose and the answer
    // comes back out through it.
    placed.shape.Nearest(placed.pose.ToLocal(point), nearest);
    return placed.pose.ToWorld(nearest);
}

std::vector<Handle<Collider>> Collider::Inside() const {
    return PhysicsWorld::Get().triggers.Inside(*this);
}

} // namespace engine
