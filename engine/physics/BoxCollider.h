#pragma once

#include "engine/physics/Collider.h"

namespace engine {

// A box along the axes of its object.
class BoxCollider final : public Collider {
    DESCRIBED(BoxCollider)

public:
    const Vector3& Centre() const { return centre; }
    void SetCentre(const Vector3& newCentre);
    const Vector3& Size() const { return size; }
    void SetSize(const Vector3& newSize); // full lengths

private:
    Shape MakeShape(const Vector3& scale, bool convex) const override;
    Vector3 Middle() const override { return centre; }

    Vector3 centre;
    Vector3 size = {1, 1, 1};
};

} // namespace engine
