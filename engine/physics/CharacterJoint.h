#pragma once

#include "engine/physics/Joint.h"

namespace engine {

// How far a joint turns one way.
struct JointLimit {
    float limit = 0; // degrees
    float bounciness = 0;
    float contactDistance = 0; // only stored

    bool operator==(const JointLimit&) const = default;
};

// Makes limits soft: what lies beyond is pulled back. A spring of 0 is a hard stop.
struct JointSpring {
    float spring = 0; // N·m per radian
    float damper = 0; // N·m·s per radian

    bool operator==(const JointSpring&) const = default;
};

// A ball joint that twists about one axis and swings about two others, each within limits: trailers and the
// limbs of people.
class CharacterJoint final : public Joint {
    DESCRIBED(CharacterJoint)

public:
    Vector3 anchor;                           // in the object's space
    Vector3 axis = Vector3::Right();          // twist; in the object's space
    Vector3 swingAxis = Vector3::Up();        // first swing; the second is at right angles to both
    bool autoConfigureConnectedAnchor = true; // from the poses when the joint takes effect
    Vector3 connectedAnchor;                  // in the connected body's space, or the world's

    JointLimit lowTwistLimit = {-20};
    JointLimit highTwistLimit = {70};
    JointLimit swing1Limit = {40}; // both ways
    JointLimit swing2Limit = {40};
    JointSpring twistLimitSpring;
    JointSpring swingLimitSpring;

    // Closes the joint at once when it is torn further than this.
    bool enableProjection = false;
    float projectionDistance = 0.1f; // metres
    float projectionAngle = 180;     // degrees
    bool enablePreprocessing = true; // only stored

private:
    JointSettings Settings() const override;
};

} // namespace engine
