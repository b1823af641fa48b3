/*
 * Holds the measures of a capsule on the unscaled object and offers them to the physics world
 * through the two private overrides.
 */
#pragma once

#include "engine/physics/Collider.h"

namespace engine {

// An upright cylinder with round ends.
class CapsuleCollider final : public Collider {
    DESCRIBED(CapsuleCollider)

public:
    const Vector3& Centre() const { return centre; }
    void SetCentre(const Vector3& newCentre);
    float Radius() const { return radius; }
    void SetRadius(float newRadius);
    float Height() const { return height; }
    void SetHeight(float newHeight); // from end to end

private:
    Shape MakeShape(const Vector3& scale, bool convex) const override;
    Vector3 Middle() const override { return centre; }

    Vector3 centre;
    float radius = 0.5f;
    // With a radius of 0.5 this leaves a straight part of 1 between the round ends.
    float height = 2;
};

} // namespace engine
