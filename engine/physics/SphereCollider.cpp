/*
 * Describes a ball to the physics world and reports changes through Changed.
 */
#include "engine/physics/SphereCollider.h"

#include "engine/physics/world/Shape.h"

namespace engine {

DESCRIBE(SphereCollider) {
    c.Name("SphereCollider").Base<Collider>().FIELD(centre).FIELD(radius);
}

void SphereCollider::SetCentre(const Vector3& newCentre) {
    centre = newCentre;
    Changed();
}

void SphereCollider::SetRadius(float newRadius) {
    radius = newRadius;
    Changed();
}

// A radius of 0.5 at a scale of 1, -3, 2 gives 1.5.
Shape SphereCollider::MakeShape(const Vector3& scale, bool) const {
    return Shape::MakeBall(radius * std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)}));
}

} // namespace engine
