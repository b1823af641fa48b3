#include "engine/physics/FixedJoint.h"

#include "engine/physics/JointSettings.h"

namespace engine {

DESCRIBE(FixedJoint) {
    c.Base<Joint>();
}

JointSettings FixedJoint::Settings() const {
    JointSettings settings;
    settings.allowsCollision = allowsCollision;
    return settings;
}

} // namespace engine
