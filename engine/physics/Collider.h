#pragma once

#include "engine/physics/PhysicsMaterial.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class ColliderState;
class RigidBody;

// A shape that others touch (solid), or that tells what is inside it (trigger). It belongs to the nearest
// RigidBody on its object or above; without one it is fixed scenery. Its measures scale with the object.
class Collider : public Component {
    DESCRIBED(Collider)

public:
    Collider();
    ~Collider() override;

    bool IsTrigger() const { return isTrigger; }
    void SetTrigger(bool trigger);
    // The default material when none was set.
    Ref<PhysicsMaterial> Material() const;
    void SetMaterial(Ref<PhysicsMaterial> newMaterial);

    Handle<RigidBody> Body() const; // none for fixed scenery
    Box Bounds() const;             // in the world, along its axes
    // The nearest point of the shape in the world; the point itself when it lies inside.
    Vector3 ClosestPoint(const Vector3& point) const;
    // For a trigger: the colliders in it now, in the order in which they were made.
    std::vector<Handle<Collider>> Inside() const;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    void ShapeChanged(); // the world takes the new measures before it is next asked or stepped

private:
    friend class PhysicsWorld;
    friend class ColliderState;

    bool isTrigger = false;
    Ref<PhysicsMaterial> material;
    std::unique_ptr<ColliderState> state; // while it is in the world
};

} // namespace engine
