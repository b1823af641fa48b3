/*
 * Describes the box's stored fields and makes its shape at the object's scale; each setter ends in
 * Changed, without which the world would keep the old shape.
 */
#include "engine/physics/BoxCollider.h"

#include "engine/physics/world/Shape.h"

namespace engine {

DESCRIBE(BoxCollider) {
    c.Name("BoxCollider").Base<Collider>().FIELD(centre).FIELD(size);
}

void BoxCollider::SetCentre(const Vector3& newCentre) {
    centre = newCentre;
    Changed();
}

void BoxCollider::SetSize(const Vector3& newSize) {
    size = newSize;
    Changed();
}

Shape BoxCollider::MakeShape(const Vector3& scale, bool) const {
    return Shape::MakeBox(Scale(size, scale));
}

} // namespace engine
