/*
 * Ties two bodies with a joint and checks how far they give: at the limits, against a spring,
 * after hitching, inside a moving car and after being torn apart. Hanging builds the pair for
 * three of the tests. Each test then steps the world and compares poses or speeds with worked-out
 * numbers. A load is added again before each frame, because a force counts for the next step
 * alone.
 */
#include "engine/physics/CharacterJoint.h"
#include "engine/physics/FixedJoint.h"
#include "tests/engine/physics/PhysicsTest.h"

namespace {

using namespace engine;

class JointsTest : public PhysicsTest {
protected:
    // A box that hangs on a held one, joined at its middle.
    Handle<CharacterJoint> Hanging() {
        Handle<RigidBody> frame = Body({0, 10, 0}, {1, 1, 1}, 1000);
        // Kinematic, so no load moves or turns the frame, and the arm's own rotation is the angle
        // of the joint.
        frame->SetKinematic(true);
        Handle<RigidBody> arm = Body({0, 10, 3}, {1, 0.2f, 1}, 100);
        arm->SetUsesGravity(false);
        Handle<CharacterJoint> joint = arm->Object().Add<CharacterJoint>();
        joint->connectedBody = frame;
        // Four different sizes, so that a mixed-up axis or side shows as a wrong stop.
        joint->lowTwistLimit = {-10};
        joint->highTwistLimit = {40};
        joint->swing1Limit = {25};
        joint->swing2Limit = {15};
        return joint;
    }
};

TEST_F(JointsTest, EachAxisStopsAtItsLimitsUnderLoad) {
    struct Case {
        Vector3 torque;
        float limit;
    };
    for (const Case& c : {Case{{200, 0, 0}, 40}, Case{{-200, 0, 0}, -10}, Case{{0, 200, 0}, 25},
                          Case{{0, -200, 0}, -25}, Case{{0, 0, 200}, 15}, Case{{0, 0, -200}, -15}}) {
        Handle<CharacterJoint> joint = Hanging();
        Handle<RigidBody> arm = joint->Get<RigidBody>();
        for (int i = 0; i < 200; ++i) {
            arm->AddTorque(c.torque);
            RunFrames();
        }
        float angle = 0;
        Vector3 axis;
        arm->Rotation().ToAngleAxis(angle, axis);
        // Brings the angle to the short way round: 350 about an axis becomes -10.
        if (angle > 180) angle -= 360;
        // The dot product gives the turn along the torque. For {-200, 0, 0} the arm stops 10
        // degrees about -x, and the product of the two axes makes that +10, so only the size of
        // the limit is compared.
        EXPECT_NEAR(angle * Dot(axis, c.torque.Normalized()), std::abs(c.limit), 1);
        EXPECT_LT(Distance(arm->Position(), {0, 10, 3}), 0.01f);
        // Removed at once, since the next case builds its pair in the same place.
        joint->connectedBody->Object().DestroyNow();
        arm->Object().DestroyNow();
    }
}

TEST_F(JointsTest, ASpringLetsTheLimitGiveWay) {
    Handle<CharacterJoint> joint = Hanging();
    joint->twistLimitSpring = {1000, 200}; // 100 N·m press it 0.1 rad further
    for (int i = 0; i < 400; ++i) {
        joint->Get<RigidBody>()->AddTorque({100, 0, 0});
        RunFrames();
    }
    EXPECT_NEAR(joint->Transform().Angles().x, 40 + 5.73f, 0.5f);
}

TEST_F(JointsTest, ATrailerIsHitchedWithoutAJerk) {
    Ground();
    Handle<RigidBody> truck = Body({0, 0.5f, 0}, {2, 1, 4}, 3000);
    Handle<RigidBody> trailer = Body({20, 0.5f, 0}, {2, 1, 4}, 1000);
    truck->Object().Add<CharacterJoint>();
    RunSeconds(1);
    // The old joint may still wait for its end here, yet the lookup below must already find the
    // new one.
    truck->Get<CharacterJoint>()->Destroy();
    Handle<CharacterJoint> joint = truck->Object().Add<CharacterJoint>();
    EXPECT_EQ(truck->Get<CharacterJoint>(), joint);
    joint->connectedBody = trailer;
    // The truck's back is at -2 and the trailer's front will be at -2.5, so the hitch sits midway
    // in the gap. The trailer comes into place only after the joint is set up, with no frame run
    // between.
    joint->anchor = {0, 0, -2.25f};
    trailer->SetPosition(truck->Position() + Vector3{0, 0, -4.5f});
    for (int i = 0; i < 50; ++i) {
        RunFrames();
        EXPECT_LT(trailer->Velocity().Length(), 0.1f);
    }
    truck->SetVelocity({0, 0, 5});
    RunFrames(25);
    EXPECT_NEAR(Distance(truck->Position(), trailer->Position()), 4.5f, 0.05f);
}

TEST_F(JointsTest, ATankIsPartOfItsCar) {
    Ground();
    Handle<RigidBody> car = Body({0, 0.26f, 0}, {1.5f, 0.5f, 4}, 1000);
    Handle<SceneObject> child = car->Object().CreateChild("Tank");
    child->Transform().SetLocalPosition({0, 0, -1.5f});
    Handle<RigidBody> tank = child->Add<RigidBody>();
    Handle<BoxCollider> box = child->Add<BoxCollider>();
    // The tank lies wholly inside the car's box, so a push between the two colliders would break
    // the 2 cm bound below.
    box->SetSize({0.7f, 0.25f, 0.6f});
    EXPECT_EQ(box->Body(), tank);
    child->Add<FixedJoint>()->connectedBody = car;
    car->SetVelocity({0, 3, 20});
    car->SetAngularVelocity({0, 2, 0});
    for (int i = 0; i < 200; ++i) {
        // Runs from 10 to 49 and starts over, so the joint must hold while the mass changes before
        // each frame.
        tank->SetMass(10 + float(i % 40));
        RunFrames();
        EXPECT_LT(Distance(child->Transform().LocalPosition(), {0, 0, -1.5f}), 0.02f);
    }
}

TEST_F(JointsTest, ATornJointIsClosed) {
    Handle<CharacterJoint> joint = Hanging();
    joint->enableProjection = true;
    joint->projectionDistance = 0.2f;
    RunFrames(2);
    // Tears the arm 5 m aside; a single step must bring it back to within the projection distance.
    joint->Get<RigidBody>()->SetPosition({5, 10, 3});
    RunFrames(1);
    EXPECT_LT(Distance(joint->Transform().Position(), {0, 10, 3}), 0.21f);
}

} // namespace
