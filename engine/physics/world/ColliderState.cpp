/*
 * Finds where a collider's shape stands, either in the world or on the object of its body. The
 * place on a body is combined with the body's pose on demand, so it stays valid while the body
 * moves, but not when a scale or a local transform in between changes.
 */
#include "engine/physics/world/ColliderState.h"

#include "engine/physics/world/BodyState.h"

namespace engine {

PlacedShape ColliderState::Place(const Collider& collider, const SceneObject* bodyObject) {
    const Transform& transform = collider.Transform();
    Shape shape = collider.MakeShape(transform.Scale(), bodyObject != nullptr);
    Vector3 position = collider.Middle();
    if (!bodyObject) return {std::move(shape), {transform.ToWorld(position), transform.Rotation()}};
    Quaternion rotation;
    // The body's object must be the collider's own or one above it, or the walk would run past the
    // root.
    for (const SceneObject* object = &collider.Object(); object != bodyObject;
         object = object->Parent().Get()) {
        const Transform& step = object->Transform();
        // Scale, turn, then shift: (1, 0, 0) with scale 2, a half turn about z and a shift of (5,
        // 0, 0) becomes (3, 0, 0).
        position = step.LocalPosition() + step.LocalRotation() * Scale(step.LocalScale(), position);
        rotation = step.LocalRotation() * rotation;
    }
    // A body's pose has no scale, so its object's scale goes into the position here.
    return {std::move(shape), {Scale(bodyObject->Transform().Scale(), position), rotation}};
}

PlacedShape ColliderState::PlaceInWorld(const Collider& collider) {
    if (!collider.state) return Place(collider, nullptr);
    // This follows the body's true pose, not the blended one that its transform may show.
    return {collider.state->placed.shape, collider.state->WorldPose()};
}

std::uint64_t ColliderState::NumberOf(const Collider& collider) {
    return collider.state ? collider.state->number : 0;
}

Pose ColliderState::WorldPose() const {
    return owner ? owner->pose * placed.pose : placed.pose;
}

Box ColliderState::WorldBounds() const {
    Pose pose = WorldPose();
    return placed.shape.Bounds().Transformed(Matrix4::Pose(pose.position, pose.rotation));
}

bool ColliderState::CanCollide() const {
    return !owner || owner->body.HasCollisions();
}

} // namespace engine
