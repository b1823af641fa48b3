#pragma once

#include "engine/physics/Joint.h"

namespace engine {

// Holds two bodies together as if they were one.
class FixedJoint final : public Joint {
    DESCRIBED(FixedJoint)

private:
    JointSettings Settings() const override;
};

} // namespace engine
