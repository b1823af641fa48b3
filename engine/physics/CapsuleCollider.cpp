/*
 * Describes the capsule's stored fields and makes its shape at the object's scale; each setter
 * reports through Changed.
 */
#include "engine/physics/CapsuleCollider.h"

#include "engine/physics/world/Shape.h"

namespace engine {

DESCRIBE(CapsuleCollider) {
    c.Name("CapsuleCollider").Base<Collider>().FIELD(centre).FIELD(radius).FIELD(height);
}

void CapsuleCollider::SetCentre(const Vector3& newCentre) {
    centre = newCentre;
    Changed();
}

void CapsuleCollider::SetRadius(float newRadius) {
    radius = newRadius;
    Changed();
}

void CapsuleCollider::SetHeight(float newHeight) {
    height = newHeight;
    Changed();
}

Shape CapsuleCollider::MakeShape(const Vector3& scale, bool) const {
    // The cross-section stays round, so the wider of x and z counts: radius 0.5 at scale (2, 1, 3)
    // gives 1.5.
    return Shape::MakeCapsule(radius * std::max(std::abs(scale.x), std::abs(scale.z)), height * scale.y);
}

} // namespace engine
