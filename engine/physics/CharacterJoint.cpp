/*
 * Describes the stored fields of the joint and its limits, and translates them into the
 * JointSettings that joints of all kinds share. There turns[0] is the twist and turns[1] and
 * turns[2] are the two swings, each as a range with a bounciness and a spring.
 */
#include "engine/physics/CharacterJoint.h"

#include "engine/physics/world/JointSettings.h"

namespace engine {

DESCRIBE(JointLimit) {
    c.Name("JointLimit").FIELD(limit).FIELD(bounciness).FIELD(contactDistance);
}

DESCRIBE(JointSpring) {
    c.Name("JointSpring").FIELD(spring).FIELD(damper);
}

DESCRIBE(CharacterJoint) {
    c.Name("CharacterJoint").Base<Joint>().FIELD(anchor).FIELD(axis).FIELD(swingAxis);
    c.FIELD(autoConfigureConnectedAnchor).FIELD(connectedAnchor);
    c.FIELD(lowTwistLimit).FIELD(highTwistLimit).FIELD(swing1Limit).FIELD(swing2Limit);
    c.FIELD(twistLimitSpring).FIELD(swingLimitSpring);
    c.FIELD(enableProjection).FIELD(projectionDistance).FIELD(projectionAngle).FIELD(enablePreprocessing);
}

JointSettings CharacterJoint::Settings() const {
    JointSettings settings;
    settings.anchor = anchor;
    settings.axis = axis;
    settings.swingAxis = swingAxis;
    // Left unset otherwise, which leaves the anchor to be found from the poses.
    if (!autoConfigureConnectedAnchor) settings.connectedAnchor = connectedAnchor;
    settings.allowsCollision = allowsCollision;
    // The two limits may be given in either order: 70 and -20 still make the range -20 to 70.
    float low = std::min(lowTwistLimit.limit, highTwistLimit.limit);
    float high = std::max(lowTwistLimit.limit, highTwistLimit.limit);
    // The range has one bounciness for both ends, so the larger one wins.
    float bounciness = std::max(lowTwistLimit.bounciness, highTwistLimit.bounciness);
    settings.turns[0] = {low, high, bounciness, twistLimitSpring};
    // One number stands for both ways: 40, like -40, gives -40 to 40.
    float swing1 = std::abs(swing1Limit.limit), swing2 = std::abs(swing2Limit.limit);
    settings.turns[1] = {-swing1, swing1, swing1Limit.bounciness, swingLimitSpring};
    settings.turns[2] = {-swing2, swing2, swing2Limit.bounciness, swingLimitSpring};
    if (enableProjection) settings.projectionDistance = projectionDistance;
    settings.projectionAngle = projectionAngle;
    return settings;
}

} // namespace engine
