#pragma once

#include "engine/physics/RigidBody.h"

namespace engine {

class JointState;
struct JointSettings;

// Ties the body on its object or above to another one, or to the world. Its fields may be written at any
// time and in any order; they count from the next step on, from the poses that stand then.
class Joint : public Component {
    DESCRIBED(Joint)

public:
    Joint();
    ~Joint() override;

    Handle<RigidBody> connectedBody; // none: the world
    bool allowsCollision = false;    // between the two bodies

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Joints;
    virtual JointSettings Settings() const = 0;

    std::unique_ptr<JointState> state; // while it is in the world
};

} // namespace engine
