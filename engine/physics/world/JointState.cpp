/*
 * Runs one joint as a Bullet constraint that locks a point and limits three turns. The constructor
 * fixes the rest rotation and the anchor from the current poses. Before a step, Update passes on
 * changed settings and frames and adds the torques of soft limits, which Bullet itself leaves
 * free. Project moves the own body back when the joint has come too far apart.
 */
#include "engine/physics/world/JointState.h"

#include "engine/physics/PhysicsSettings.h"
#include "engine/physics/world/BulletWorld.h"

namespace engine {

namespace {

constexpr float hardStop = 0.5f; // share of an error that a step takes away

Quaternion AxesOf(const JointSettings& settings) {
    Vector3 x = settings.axis.Normalized();
    if (x == Vector3()) x = Vector3::Right();
    // The swing axis is made square to the axis. If nothing is left of it, as with both pointing
    // up, another direction steps in: forward for a steep axis, otherwise up.
    Vector3 y = ProjectOnPlane(settings.swingAxis, x).Normalized();
    if (y == Vector3())
        y = ProjectOnPlane(std::abs(x.y) < 0.9f ? Vector3::Up() : Vector3::Forward(), x).Normalized();
    return Quaternion::FromAxes(x, y, Cross(x, y));
}

} // namespace

JointState::JointState(BulletWorld& world, BodyState& own, BodyState* other, const JointSettings& settings)
    : world(world), own(own), other(other), settings(settings),
      restRotation(OtherPose().rotation.Inverse() * own.pose.rotation),
      // The middle axis reaches 90 degrees only, so it is the one that no trailer turns about far.
      constraint(other ? other->bullet : btTypedConstraint::getFixedBody(), own.bullet,
                 btTransform::getIdentity(), btTransform::getIdentity(), RO_XZY) {
    SetAnchor();
    SetLimits();
    SetFrames();
    world.addConstraint(&constraint, !settings.allowsCollision);
    world.ForgetContacts(own.bullet);
    own.Wake();
}

JointState::~JointState() {
    // The world holds a pointer to the constraint, so it must let go before the member is
    // destroyed.
    world.removeConstraint(&constraint);
    own.Wake();
    if (other) other->Wake();
}

void JointState::SetAnchor() {
    // Without a given anchor, takes the point where the own anchor is now: own body at x 3 with
    // anchor 1, other at x 5, both unturned, gives -1.
    otherAnchor = settings.connectedAnchor.value_or(OtherPose().ToLocal(own.pose.ToWorld(settings.anchor)));
}

void JointState::SetFrames() {
    Quaternion axes = AxesOf(settings);
    // Bullet measures frames from the centre of mass, the settings from the object's origin.
    Pose onOwn{settings.anchor - own.centre, axes};
    Pose onOther{otherAnchor - (other ? other->centre : Vector3()), restRotation * axes};
    constraint.setFrames(ToBullet(onOther), ToBullet(onOwn));
}

void JointState::SetLimits() {
    constraint.setLinearLowerLimit({0, 0, 0});
    constraint.setLinearUpperLimit({0, 0, 0});
    for (int axis = 0; axis < 3; ++axis) {
        const JointSettings::Turn& turn = settings.turns[axis];
        // Bullet counts angles the other way round. A soft limit is free there: Yield pulls it back.
        bool isHard = turn.spring.spring <= 0;
        // Limits of -20 to 45 degrees become -45 to 20. A lower limit above the upper one, here 1
        // and -1, means free to Bullet.
        constraint.setLimit(3 + axis, isHard ? ToRadians(-turn.high) : 1, isHard ? ToRadians(-turn.low) : -1);
        constraint.setBounce(3 + axis, turn.bounciness);
        constraint.setParam(BT_CONSTRAINT_STOP_ERP, hardStop, axis);
        constraint.setParam(BT_CONSTRAINT_STOP_ERP, hardStop, 3 + axis);
    }
}

// Degrees beyond the limits of an axis.
float JointState::Beyond(int axis) const {
    const JointSettings::Turn& turn = settings.turns[axis];
    float angle = -ToDegrees(constraint.getAngle(axis));
    return angle - std::clamp(angle, turn.low, turn.high);
}

// Springs and dampers of soft limits, as torques that stay calm however stiff they are.
void JointState::Yield() {
    float step = physicsSettings.StepTime();
    for (int axis = 0; axis < 3; ++axis) {
        const JointSpring& spring = settings.turns[axis].spring;
        float beyond = spring.spring > 0 ? ToRadians(Beyond(axis)) : 0;
        if (beyond == 0) continue;
        Vector3 along = FromBullet(constraint.getAxis(axis));
        float speed = Dot(own.NextSpin(step) - (other ? other->NextSpin(step) : Vector3()), along);
        float lightness = own.Turnability(along) + (other ? other->Turnability(along) : 0);
        // Spring and damper act on the speed as it will be after the step, hence the extra damping
        // and the divisor. With a spring of 1000000, no damper, a step of 0.02 s, lightness 1 and
        // 0.1 rad beyond at rest, the torque is about 249. That gives 4.99 rad/s, just short of
        // closing the gap in one step.
        float damper = spring.damper + spring.spring * step;
        float torque = -(spring.spring * beyond + damper * speed) / (1 + step * damper * lightness);
        own.torque += along * torque;
        if (other) other->torque -= along * torque;
    }
}

void JointState::Update(const JointSettings& newSettings) {
    if (!(settings == newSettings)) {
        bool isMoved =
            settings.anchor != newSettings.anchor || settings.connectedAnchor != newSettings.connectedAnchor;
        settings = newSettings;
        // Only for a moved anchor, since taking it anew from the poses would make any drift
        // permanent.
        if (isMoved) SetAnchor();
        SetLimits();
        own.Wake();
    }
    // Setting the frames also brings the constraint's angles and axes up to date, which Yield
    // reads next.
    SetFrames();
    Yield();
}

void JointState::Project() {
    if (!settings.projectionDistance || own.body.IsKinematic()) return;
    Vector3 held = OtherPose().ToWorld(otherAnchor);
    Pose pose = own.pose;
    // The bodies have moved since the frames were set, so angles and axes are worked out again.
    constraint.calculateTransforms();
    for (int axis = 0; axis < 3; ++axis) {
        float beyond = Beyond(axis);
        if (std::abs(beyond) <= settings.projectionAngle) continue;
        Vector3 along = FromBullet(constraint.getAxis(axis));
        pose.rotation = Quaternion::AngleAxis(-beyond, along) * pose.rotation;
    }
    // Measured after the turning back, which itself moves the anchor.
    bool isTorn = Distance(pose.ToWorld(settings.anchor), held) > *settings.projectionDistance;
    if (!isTorn && pose == own.pose) return;
    pose.position += held - pose.ToWorld(settings.anchor);
    own.Jump(pose);
    own.Show(pose);
}

} // namespace engine
