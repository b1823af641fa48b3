#pragma once

#include "engine/physics/Collider.h"

namespace engine {

// A ball. On a stretched object it keeps its form and takes the largest scale.
class SphereCollider final : public Collider {
    DESCRIBED(SphereCollider)

public:
    const Vector3& Centre() const { return centre; }
    void SetCentre(const Vector3& newCentre);
    float Radius() const { return radius; }
    void SetRadius(float newRadius);

private:
    Shape MakeShape(const Vector3& scale, bool convex) const override;
    Vector3 Middle() const override { return centre; }

    Vector3 centre;
    float radius = 0.5f;
};

} // namespace engine
