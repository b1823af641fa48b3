/*
 * Follows single bodies through known steps and compares their mass, speed and pose with values
 * worked out by hand, then lets many bodies collide. A step lasts 0.02 s, and most of the expected
 * numbers rest on that. Forces and targets are written first and take effect when the next step
 * runs, whereas written speeds, limits and centres can be read back at once. The larger tests look
 * at rest, fast flight, repeatability and sliding over a mesh.
 */
#include "engine/physics/MeshCollider.h"
#include "tests/engine/physics/PhysicsTest.h"

namespace {

using namespace engine;

class RigidBodyTest : public PhysicsTest {};

constexpr Vector3 carSize = {1.5f, 0.5f, 4};

void ExpectNear(const Vector3& found, const Vector3& wanted, float tolerance) {
    EXPECT_LT(Distance(found, wanted), tolerance) << found.x << " " << found.y << " " << found.z;
}

TEST_F(RigidBodyTest, MassLiesWhereTheCollidersAre) {
    Handle<RigidBody> body = Body({3, 10, 3}, carSize, 1000);
    body->SetUsesGravity(false);
    // A solid box: 1000 / 12 * (0.5² + 4²) = 1354 about x, and likewise for the other two axes.
    ExpectNear(body->InertiaTensor(), {1354, 1521, 208}, 10);

    body->SetAngularVelocity({0, 1, 0});
    body->SetInertiaTensor({1000, 2000, 3000});
    body->SetCentreOfMass({1, 0, 0});
    EXPECT_EQ(body->Position(), Vector3(3, 10, 3));
    // The speed is that of the centre of mass. Moved 1 m along x in a turn of 1 rad/s about y,
    // that point runs at 1 m/s towards -z, while the body itself stays where it was.
    ExpectNear(body->Velocity(), {0, 0, -1}, 1e-5f);
    // A tensor set by hand stays when the centre of mass moves.
    EXPECT_EQ(body->InertiaTensor(), Vector3(1000, 2000, 3000));

    body->ResetInertiaTensor();
    body->ResetCentreOfMass();
    Handle<BoxCollider> roof = body->Object().CreateChild("Roof")->Add<BoxCollider>();
    roof->SetSize(carSize);
    roof->Transform().SetLocalPosition({0, 1, 0});
    // Two equal boxes 1 m apart share their centre halfway.
    ExpectNear(body->CentreOfMass(), {0, 0.5f, 0}, 1e-5f);
    body->SetMass(2000);
    // Each box now has 1000 kg and lies 0.5 m from the common centre. That adds 2 * 1000 * 0.5² =
    // 500 about x and z, but nothing about y, the axis along which they are apart.
    ExpectNear(body->InertiaTensor(), {2708 + 500, 3042, 416 + 500}, 20);
}

TEST_F(RigidBodyTest, DragActsAlikeAtEveryFrameRate) {
    for (int framesPerSecond : {30, 144}) {
        Handle<RigidBody> body = Body({0, 10, float(framesPerSecond)}, carSize, 1000);
        body->SetUsesGravity(false);
        body->SetDrag(0.5f);
        body->SetVelocity({10, 0, 0});
        // Counts physics steps and not frames, so both rates compare after the same 50.
        std::int64_t end = PhysicsStep() + 50;
        while (PhysicsStep() < end) RunFrames(1, 1.0 / framesPerSecond);
        // Each step takes off 0.5 * 0.02 of the speed: 10 * 0.99^50 = 6.05.
        EXPECT_NEAR(body->Velocity().x, 6.05f, 0.01f);
    }
}

TEST_F(RigidBodyTest, NumbersThatAreNoneAreRefused) {
    Expect("not finite");
    float none = std::numeric_limits<float>::quiet_NaN();
    Handle<RigidBody> body = Body({1, 2, 3}, carSize, 1000);
    body->SetUsesGravity(false);
    body->SetVelocity({none, 0, 0});
    body->SetPosition({0, none, 0});
    // The force is fine and the point is not; the call must have no effect as a whole.
    body->AddForceAt({0, 0, 1}, {none, 0, 0});
    body->AddImpulse({std::numeric_limits<float>::infinity(), 0, 0});
    body->MoveTo({none, 0, 0});
    RunFrames(2);
    // The transform is another way in to the pose, so a bad value there must not reach the body
    // either, and the last good position comes back.
    body->Transform().SetPosition({none, 0, 0});
    RunFrames(2);
    EXPECT_EQ(body->Transform().Position(), Vector3(1, 2, 3));
    EXPECT_EQ(body->Velocity(), Vector3());
}

TEST_F(RigidBodyTest, ForcesTurnAndPushInTheNextStepOnly) {
    Handle<RigidBody> body = Body({}, {1, 1, 1}, 6);
    body->SetUsesGravity(false);
    body->SetAngularDrag(0);
    body->AddForceAt({0, 0, 60}, {0.5f, 0, 0}); // torque (0, -30, 0), inertia 1
    // Three steps run but the force acts in the first only: 60 / 6 * 0.02 = 0.2 m/s, and -30 / 1 *
    // 0.02 = -0.6 rad/s.
    RunFrames(3);
    ExpectNear(body->Velocity(), {0, 0, 0.2f}, 1e-5f);
    ExpectNear(body->AngularVelocity(), {0, -0.6f, 0}, 1e-4f);
    // A lower limit cuts the present spin at once, without a step.
    body->SetMaxAngularSpeed(0.1f);
    ExpectNear(body->AngularVelocity(), {0, -0.1f, 0}, 1e-4f);
}

TEST_F(RigidBodyTest, AKinematicBodyCarriesItsWrittenSpeedOn) {
    Ground();
    Handle<RigidBody> body = Body({0, 1, 0}, carSize, 1000);
    body->SetKinematic(true);
    body->MoveTo({0, 1, 0.2f});
    RunFrames();
    // 0.2 m in one step of 0.02 s are 10 m/s. With no new target the speed is back to zero a step
    // later.
    ExpectNear(body->Velocity(), {0, 0, 10}, 0.01f);
    RunFrames();
    EXPECT_EQ(body->Velocity(), Vector3());
    // A kinematic body does not move by its written speed or by a force. The speed is kept for the
    // release, but nothing of the force may be left by then.
    body->SetVelocity({3, 0, 0});
    body->AddForce({1e6f, 0, 0});
    RunFrames(10);
    ExpectNear(body->Position(), {0, 1, 0.2f}, 1e-5f);
    body->SetKinematic(false);
    EXPECT_EQ(body->Velocity(), Vector3(3, 0, 0));
}

TEST_F(RigidBodyTest, ABlendIsShownBetweenStepsAndNeverCountsAsAWrite) {
    Handle<RigidBody> body = Body({}, carSize, 1000);
    body->SetUsesGravity(false);
    body->SetInterpolated(true);
    body->SetVelocity({10, 0, 0});
    RunFrames(1, 0.02);
    RunFrames(1, 0.03); // half a step ahead
    // After 0.05 s two steps are done and half of a third is due. The body is at 0.4, and the
    // transform shows the middle between 0.2 and 0.4.
    float seen = body->Transform().Position().x, truth = body->Position().x;
    EXPECT_NEAR(truth, 0.4f, 1e-4f);
    EXPECT_NEAR(seen, 0.3f, 1e-3f);
    // Writing the rotation must not carry the shown 0.3 back into the body as its position.
    body->Transform().SetRotation(Quaternion::Euler(0, 90, 0));
    EXPECT_NEAR(body->Position().x, 0.4f, 1e-4f);
    RunFrames(100, 0.03);
    // 100 frames of 0.03 s are 3 s; the tolerance leaves room for a step of 0.2 m more or less.
    EXPECT_NEAR(body->Position().x, 0.4f + 10 * 3, 0.25f);
    ExpectNear(body->Rotation() * Vector3::Forward(), {1, 0, 0}, 1e-3f);
}

TEST_F(RigidBodyTest, WhatWaitsForItsEndGivesWay) {
    Handle<RigidBody> old = Body({0, 5, 0}, carSize, 1000);
    old->Destroy();
    // The old body still waits for its end, but the collider must already belong to the new one.
    Handle<RigidBody> next = old->Object().Add<RigidBody>();
    next->SetVelocity({1, 0, 0});
    EXPECT_EQ(next->Object().Get<BoxCollider>()->Body(), next);
    RunFrames(2);
    EXPECT_GT(next->Position().x, 0.03f);
    EXPECT_LT(next->Position().y, 5);
}

TEST_F(RigidBodyTest, PropsComeToRestAndSleep) {
    Ground();
    std::vector<Handle<RigidBody>> stack;
    for (int i = 0; i < 4; ++i) stack.push_back(Body({0, 0.5f + float(i), 0}, {1, 1, 1}, 10));
    RunSeconds(5);
    for (int i = 0; i < 4; ++i) {
        EXPECT_TRUE(stack[i]->IsAsleep());
        EXPECT_NEAR(stack[i]->Position().y, 0.5f + float(i), 0.03f);
    }
    // The boxes above are asleep, so losing their support has to wake them. The top one then comes
    // down by one metre, from 3.5 to 2.5.
    stack[0]->Object().Destroy();
    RunSeconds(1);
    EXPECT_NEAR(stack[3]->Position().y, 2.5f, 0.05f);
}

TEST_F(RigidBodyTest, AFastBodyDoesNotFlyThroughAWall) {
    Box({0, 0, 10}, {10, 10, 0.1f});
    Handle<RigidBody> body = Body({0, 0, 0}, {1, 1, 1}, 10);
    body->SetUsesGravity(false);
    body->SetDetection(CollisionDetection::Continuous);
    // 4 m in each step, against a wall 0.1 m thick: looking only at the end of each step would
    // miss it.
    body->SetVelocity({0, 0, 200});
    RunSeconds(1);
    EXPECT_LT(body->Position().z, 10);
}

// A minute of cars and props; the result is one number for all poses.
std::size_t Crash(const std::function<Handle<RigidBody>(const Vector3&, const Vector3&, float)>& make,
                  const std::function<void(double)>& run) {
    std::vector<Handle<RigidBody>> bodies;
    for (int i = 0; i < 20; ++i) {
        bodies.push_back(make({float(i % 5) * 6, 1, float(i / 5) * 9}, carSize, 1000));
        // Neighbours start in opposite directions, so that they run into each other.
        bodies.back()->SetVelocity({i % 2 ? 9.0f : -9.0f, 0, 3});
    }
    for (int i = 0; i < 100; ++i) {
        // Two layers of 50: prop 73 starts at x = 9, y = 5, z = 14.
        bodies.push_back(
            make({float(i % 10) * 3, 4 + float(i / 50), float(i / 10 % 5) * 7}, {0.5f, 0.5f, 0.5f}, 20));
    }
    for (int i = 0; i < 60; ++i) {
        run(1);
        // One car in turn each second, so that each of the 20 is pushed three times and the heap
        // keeps moving.
        bodies[i % 20]->AddImpulse({0, 3000, 4000});
    }
    std::size_t sum = 0;
    for (const Handle<RigidBody>& body : bodies) {
        for (float value : {body->Position().x, body->Position().y, body->Position().z, body->Rotation().w}) {
            // Takes the exact bits, so even the smallest difference in a value counts, and the
            // order of the bodies matters too.
            sum = sum * 31 + std::bit_cast<std::uint32_t>(value);
        }
        // Cleared at once, so that a second run starts from the same world.
        body->Object().DestroyNow();
    }
    return sum;
}

TEST_F(RigidBodyTest, TheSameStartGivesTheSameEnd) {
    Ground();
    auto make = [this](const Vector3& position, const Vector3& size, float mass) {
        return Body(position, size, mass);
    };
    auto run = [this](double seconds) { RunSeconds(seconds); };
    std::size_t first = Crash(make, run);
    EXPECT_EQ(Crash(make, run), first);
}

TEST_F(RigidBodyTest, SlidesOverTheSeamsOfAMeshAndStopsAtItsWall) {
    // A wall across the way at z = 60. The road before it is made of 60 separate pieces, which
    // puts a seam at every metre.
    std::vector<Mesh::Part> parts = {{Mesh::Quad(), Matrix4::Pose({0, 0, 60}, {}, {10, 10, 1})}};
    for (int i = 0; i < 60; ++i)
        parts.push_back(
            {Mesh::Quad(), Matrix4::Pose({0, 0, float(i) + 0.5f}, Quaternion::Euler(90, 0, 0), {10, 1, 1})});
    // No friction, so a loss of speed can only come from catching on a seam.
    Ref<PhysicsMaterial> ice = PhysicsMaterial::Create("Ice", 0);
    Handle<MeshCollider> road = Create()->Add<MeshCollider>();
    road->SetMesh(Mesh::Combine(parts));
    road->SetMaterial(ice);
    for (float speed : {7, 12, 17, 25}) {
        Handle<RigidBody> body = Body({0, 0.4f, 3}, carSize, 1000);
        body->Get<Collider>()->SetMaterial(ice);
        body->SetVelocity({0, -4, speed});
        RunSeconds(2);
        // Even at 25 m/s the front is only at 55 after two seconds, still short of the wall.
        EXPECT_NEAR(body->Velocity().z, speed, 0.2);
        RunSeconds(7);
        // The car is 4 m long, so its centre stops at 58; a decimetre is allowed for sinking in.
        EXPECT_LT(body->Position().z, 58.1);
        body->Object().DestroyNow();
    }
}

} // namespace
