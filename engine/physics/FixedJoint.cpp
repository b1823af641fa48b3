/*
 * Passes on only whether the two bodies may collide; the other settings keep their defaults.
 */
#include "engine/physics/FixedJoint.h"

#include "engine/physics/world/JointSettings.h"

namespace engine {

DESCRIBE(FixedJoint) {
    c.Name("FixedJoint").Base<Joint>();
}

JointSettings FixedJoint::Settings() const {
    JointSettings settings;
    settings.allowsCollision = allowsCollision;
    return settings;
}

} // namespace engine
