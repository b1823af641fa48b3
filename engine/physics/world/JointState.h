#pragma once

#include "engine/physics/world/BodyState.h"
#include "engine/physics/world/JointSettings.h"

namespace engine {

// One joint in Bullet's world, between two bodies or a body and the world.
class JointState {
public:
    // Ties the bodies as they stand now.
    JointState(BulletWorld& world, BodyState& own, BodyState* other, const JointSettings& settings);
    ~JointState();
    JointState(const JointState&) = delete;

    bool Ties(const BodyState* a, const BodyState* b, bool allowsCollision) const {
        return &own == a && other == b && settings.allowsCollision == allowsCollision;
    }
    bool Touches(const BodyState& body) const { return &own == &body || other == &body; }
    void Update(const JointSettings& newSettings); // before each step
    void Project();                                // closes it when it is torn too far

private:
    void SetAnchor();
    void SetLimits();
    void Yield();
    float Beyond(int axis) const;
    void SetFrames(); // the bodies' centres of mass may have moved
    Pose OtherPose() const { return other ? other->pose : Pose(); }

    BulletWorld& world;
    BodyState& own;
    BodyState* other;
    JointSettings settings;
    Quaternion restRotation; // own object as seen from the other one, with no turn about any axis
    Vector3 otherAnchor;
    btGeneric6DofSpring2Constraint constraint;
};

} // namespace engine
