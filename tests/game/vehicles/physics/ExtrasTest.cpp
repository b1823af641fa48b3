/*
 * Checks the additions to a car one at a time: air drag and downforce, help in a slide, steering
 * force, and parts that have come off. Each test adds the component to an object, brings about the
 * state it answers to, and reads its effect on the body or the wheels.
 */
#include "game/vehicles/physics/extras/AerodynamicResistance.h"
#include "game/vehicles/physics/extras/Arcader.h"
#include "game/vehicles/physics/extras/ForceFeedback.h"
#include "game/vehicles/physics/extras/Wing.h"
#include "game/vehicles/physics/spare/DetachedPart.h"
#include "tests/game/vehicles/physics/CarTest.h"

namespace Kordyn {

using ExtrasTest = CarTest;

TEST_F(ExtrasTest, AirBrakesTheCarInBothDirections) {
    AddCar({0, 100, 0});
    body->SetUsesGravity(false);
    car->Add<AerodynamicResistance>();
    Handle<Wing> wing = car->CreateChild("Wing")->Add<Wing>();
    wing->dragCoefficient = 1;
    wing->angleOfAttack = 2;
    float pressure = 0.5f * 1.2041f * 30 * 30;
    for (float direction : {1, -1}) {
        body->SetVelocity({0, 0, 30 * direction});
        RunFrames();
        // One step of 0.02 s at 1000 kg: the pressure is 0.5 * 1.2041 * 900 = 542 and the drag 542
        // * (0.557 + 1) = 844 N, which takes 0.017 m/s off.
        EXPECT_NEAR(Speed() * direction, 30 - pressure * (0.3f * 1.858f + 1) / 1000 * 0.02f, 0.0001);
        EXPECT_NEAR(body->Velocity().y, -2 * pressure / 1000 * 0.02f, 0.0001);
    }
}

TEST_F(ExtrasTest, ArcaderHelpsInASlideAndLeavesNothingBehind) {
    AddRestingCar();
    Handle<Arcader> arcader = car->Add<Arcader>();
    SpeedUpTo(75);
    // Only the body is turned; its velocity keeps pointing ahead, and that makes the slide.
    body->SetRotation(Quaternion::Euler(0, 30, 0));
    RunSeconds(0.1);
    ASSERT_GT(std::abs(arcader->lateralSlip), 1);
    EXPECT_LT(body->AngularVelocity().y, 0); // back to where it travels
    EXPECT_FLOAT_EQ(body->CentreOfMass().y, -0.175f);
    EXPECT_EQ(axles->allWheels[0]->gripSlip, 0.5f);
    EXPECT_NEAR(axles->allWheels[0]->gripVelo, (arcader->veloKmh - 35) * 0.00075, 1e-6);

    arcader->SetEnabled(false);
    EXPECT_EQ(body->CentreOfMass().y, 0);
    EXPECT_EQ(axles->allWheels[0]->gripSlip + axles->allWheels[0]->gripVelo, 0);
}

TEST_F(ExtrasTest, SteeringPullsBackInABend) {
    AddRestingCar();
    dynamics->enableForceFeedback = true;
    Handle<ForceFeedback> feedback = car->Add<ForceFeedback>();
    SpeedUpTo(50);
    std::vector<int> forces;
    for (float steer : {0.2f, -0.2f}) {
        driver->wish.steer = steer;
        RunSeconds(1);
        forces.push_back(feedback->force);
    }
    // The product is negative only if both forces are non-zero and opposite.
    EXPECT_LT(forces[0] * forces[1], 0);
    EXPECT_LE(std::abs(forces[0]), 10000);
}

TEST_F(ExtrasTest, ADetachedPartStaysWhereItCameToRest) {
    Handle<SceneObject> part = Create();
    part->Transform().SetPosition({0, 1, 0});
    part->Add<BoxCollider>();
    Handle<RigidBody> partBody = part->Add<RigidBody>();
    Handle<DetachedPart> detached = part->Add<DetachedPart>();
    detached->Pause(true);
    RunSeconds(1);
    EXPECT_EQ(partBody->Position().y, 1);
    detached->Pause(false);
    DriveUntil([&] { return !partBody->HasCollisions(); });
    // With its collisions switched off nothing below holds the part up, so this further second
    // would show it sinking.
    RunSeconds(1);
    EXPECT_NEAR(partBody->Position().y, 0.5, 0.03);
}

} // namespace Kordyn
