/*
 * Keeps the Bullet side of each joint in line with its component. Update looks up the two bodies
 * before a step and then drops, updates or rebuilds the joint's state, and Project passes the call
 * on to those that have one. A joint without a state stays in the list and gets one once its
 * bodies are there.
 */
#include "engine/physics/world/Joints.h"

#include "engine/physics/world/JointState.h"
#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

void Joints::Remove(Joint& joint) {
    std::erase(all, &joint);
    joint.state.reset();
}

// A state refers to its bodies directly and wakes them when it goes, so this must run while the
// body still exists.
void Joints::Forget(const BodyState& body) {
    for (Joint* joint : all) {
        if (joint->state && joint->state->Touches(body)) joint->state.reset();
    }
}

void Joints::Update(PhysicsWorld& world) {
    for (Joint* joint : all) {
        BodyState* own = world.BodyAbove(joint->Object());
        BodyState* other = world.StateOf(joint->connectedBody);
        // While the connected body is out of the world the joint holds nothing.
        bool isWhole = own && own != other && (other || !joint->connectedBody);
        if (!isWhole) {
            joint->state.reset();
            continue;
        }
        JointSettings settings = joint->Settings();
        bool isSame = joint->state && joint->state->Ties(own, other, settings.allowsCollision);
        if (isSame) {
            joint->state->Update(settings);
        } else {
            // Assignment alone would build the new state before destroying the old, and both would
            // tie the bodies for a moment.
            joint->state.reset(); // the old one must let go first
            joint->state = std::make_unique<JointState>(world.bullet, *own, other, settings);
        }
    }
}

void Joints::Project() {
    for (Joint* joint : all) {
        if (joint->state) joint->state->Project();
    }
}

} // namespace engine
