#pragma once

#include "engine/physics/CharacterJoint.h"

namespace engine {

// What any joint comes down to: a point that is held, and three axes that turn within limits.
struct JointSettings {
    Vector3 anchor; // on the object
    Vector3 axis = Vector3::Right();
    Vector3 swingAxis = Vector3::Up();
    std::optional<Vector3> connectedAnchor; // none: from the poses
    bool allowsCollision = false;

    struct Turn {
        float low = 0; // degrees
        float high = 0;
        float bounciness = 0;
        JointSpring spring;
        bool operator==(const Turn&) const = default;
    };
    std::array<Turn, 3> turns; // about the axis, the swing axis, and at right angles to both

    std::optional<float> projectionDistance;
    float projectionAngle = 180;

    bool operator==(const JointSettings&) const = default;
};

} // namespace engine
