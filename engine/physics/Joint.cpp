/*
 * Hands a joint to the world's joints while it is enabled.
 */
#include "engine/physics/Joint.h"

#include "engine/physics/world/JointState.h"
#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

DESCRIBE(Joint) {
    c.Name("Joint").Base<Component>().FIELD(connectedBody).FIELD(allowsCollision);
}

Joint::Joint() = default;
// Defined here, where JointState is complete, as the unique_ptr needs.
Joint::~Joint() = default;

void Joint::OnEnabled() {
    PhysicsWorld::Get().joints.Add(*this);
}

void Joint::OnDisabled() {
    PhysicsWorld::Get().joints.Remove(*this);
}

} // namespace engine
