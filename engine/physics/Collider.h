#pragma once

#include "engine/physics/PhysicsMaterial.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class ColliderState;
class RigidBody;
class Shape;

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
    // For a trigger: the colliders in it now.
    std::vector<Handle<Collider>> Inside() const;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    void Changed(); // the world takes the new measures before it is next asked or stepped

private:
    friend class ColliderState;
    friend class MassProperties;
    friend class PhysicsWorld;

    // The form at a scale, and where its middle lies on the unscaled object. `convex`: for a body.
    virtual Shape MakeShape(const Vector3& scale, bool convex) const = 0;
    virtual Vector3 Middle() const = 0;

    bool isTrigger = false;
    Ref<PhysicsMaterial> material;
    std::unique_ptr<ColliderState> state; // while it is in the world
};

} // namespace engine
