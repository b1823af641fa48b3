/*
 * Tests of a motorcycle built on the car physics. The fixture describes the bike in XML and hands
 * it to Use, so the driver and the helpers of CarTest work on it unchanged. One test checks that
 * it rights itself and leans in a turn, the other that a wheelie does not depend on the frame
 * rate.
 */
#include "game/vehicles/physics/bikes/BikeDynamics.h"
#include "tests/game/vehicles/physics/CarTest.h"

namespace Kordyn {

class BikeTest : public CarTest {
protected:
    BikeTest() {
        // Each axle names the same object as its left and right wheel, so it has one wheel. The
        // bike starts tilted by 20 degrees, which gives the first test something to straighten.
        Use(FromText(R"(<template><object name="Bike" position="0 0.4 0" rotation="0 0 20">
            <RigidBody mass="300" isInterpolated="true"/>
            <BoxCollider size="0.5 0.8 2.2" centre="0 0.4 0"/>
            <Kordyn.BikeAxles>
              <frontAxle leftWheel="Front" rightWheel="Front" maxSteeringAngle="25" tires="superbike_front"/>
              <rearAxle leftWheel="Rear" rightWheel="Rear" tires="superbike_rear" handbrakeFrictionTorque="500"/>
            </Kordyn.BikeAxles>
            <Kordyn.BikeDynamics centerOfMass="COG" chassis="Chassis"/>
            <Kordyn.BikeDrivetrain maxPower="70" maxTorque="120" transmission="AWD"/>
            <object name="COG"/>
            <object name="Chassis"/>
            <object name="Front" position="0 0 0.9"><Kordyn.BikeWheel model="Model"/><object name="Model"/></object>
            <object name="Rear" position="0 0 -0.9"><Kordyn.BikeWheel model="Model"/><object name="Model"/></object>
        </object></template>)"));
        // Use has to come first, because it is what fills in dynamics.
        bike = As<BikeDynamics>(dynamics);
    }

    // The sign is turned so that a raised front wheel gives a positive angle.
    float Pitch() const { return -BikeDynamics::FixAngle(body->Rotation().Angles().x); }

    Handle<BikeDynamics> bike;
};

TEST_F(BikeTest, StandsUpAndLeansIntoTheTurn) {
    RunFrames();
    EXPECT_NEAR(BikeDynamics::FixAngle(body->Rotation().Angles().z), 0, 0.01);
    RunSeconds(2);
    // Only the rear wheel is driven, although the template asks for AWD.
    EXPECT_EQ(drivetrain->poweredWheels, axles->rearAxle.wheels);
    SpeedUpTo(30);
    driver->SpeedControl->SetValue(true);
    for (int i = 0; i < 500; ++i) {
        // The steering grows until the bike turns at 1 radian a second: standing straight adds
        // 0.01 a frame, at 0.9 only 0.001 is added.
        driver->wish.steer += 0.01f * (1 - body->AngularVelocity().y);
        RunFrames();
    }
    EXPECT_NEAR(body->AngularVelocity().y, 1, 0.05);
    Vector3 chassisUp = car->Transform().DirectionToLocal(bike->chassis->Transform().Up());
    // The lean is that of the chassis against the car's own object: a sideways part of about 0.21
    // in its up direction is 12 degrees.
    EXPECT_NEAR(ToDegrees(Asin(chassisUp.x)), 12, 0.5);
    // The ground is at height 0, so a wheel touches it when its model's centre is one radius up,
    // even in a lean.
    for (const Handle<Wheel>& wheel : axles->allWheels)
        EXPECT_NEAR(wheel->model->Transform().Position().y, wheel->radius, 0.01);
}

TEST_F(BikeTest, WheelieIsAsHighAtEveryFrameRate) {
    bike->useWheelie = true;
    drivetrain->automatic = false;
    driver->gear = 2;
    std::vector<float> highest;
    for (double rate : {50, 200}) {
        // The same bike does both runs, so the handbrake first brings it back to rest.
        driver->wish = {.handbrake = 1};
        RunSeconds(8);
        driver->wish = {.throttle = 1};
        // The reference is taken anew in each round, as emplace_back may move the earlier entries.
        float& pitch = highest.emplace_back(0);
        // Both runs last 2.5 seconds: 125 frames at a rate of 50, 500 at 200.
        for (int i = 0; i < 2.5 * rate; ++i) {
            RunFrames(1, 1 / rate);
            pitch = std::max(pitch, Pitch());
        }
    }
    EXPECT_GT(highest[0], 20);
    EXPECT_LT(highest[0], 60);
    EXPECT_NEAR(highest[0], highest[1], 1);
}

} // namespace Kordyn
