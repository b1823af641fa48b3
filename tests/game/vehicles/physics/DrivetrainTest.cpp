/*
 * Tests of the clutch, the engine's torque, gear changes, driven wheels and fuel. The clutch is
 * checked alone with plain numbers; the rest runs in a car on the ground, with the TestDriver
 * giving throttle and gears. Some tests set the drivetrain's fields directly and call its
 * calculations without running a frame.
 */
#include "game/vehicles/physics/drivetrain/FuelTank.h"
#include "tests/game/vehicles/physics/CarTest.h"

namespace Kordyn {

using DrivetrainTest = CarTest;

TEST(ClutchTest, GivesBothSidesOneSpeedAsFarAsItHolds) {
    Clutch clutch;
    clutch.maxTorque = 500;
    clutch.SetClutchPosition(1);
    Clutch::Shaft crank{105, 0.3f, 4}, wheels{10, 6, -20};
    // The impulse that evens out both sides is about 2.58: the crank ends at 109.7 and the wheels
    // at 10.97, times the ratio of 10. The clutch could pass 500 * 0.02 = 10, so it does not slip.
    float impulse = clutch.GetDragImpulse(crank, wheels, 10, 0.02f);
    float crankAfter = crank.speed + (crank.impulse - impulse) / crank.inertia;
    float wheelsAfter = wheels.speed + (wheels.impulse + impulse * 10) / wheels.inertia;
    EXPECT_NEAR(crankAfter, wheelsAfter * 10, 0.001);

    clutch.SetClutchPosition(0.5f);
    // Half closed, it passes at most 500 * 0.5 * 0.02 = 5 and slips. The difference in speed is
    // 600 - 10 * 10 = 500.
    EXPECT_FLOAT_EQ(clutch.GetDragImpulse({600, 0.3f, 0}, wheels, 10, 0.02f), 5);
    EXPECT_FLOAT_EQ(clutch.speedDiff, 500);
}

TEST_F(DrivetrainTest, TorqueFollowsThePeaksOrATable) {
    AddRestingCar();
    const Vector2 byPeaks[] = {{-10, 0},       {0, 0},         {1000, 230.4f}, {2500, 360},
                               {4000, 336.6f}, {5000, 295.1f}, {6000, 232.8f}};
    for (Vector2 row : byPeaks) EXPECT_NEAR(drivetrain->CalcEngineTorque(1, row.x), row.y, 0.1);
    drivetrain->maxNetTorque = 312.8125f;
    drivetrain->CalcClutchTorque();
    EXPECT_EQ(drivetrain->clutch.maxTorque, 500);

    drivetrain->engineTorqueFromFile = true;
    drivetrain->torqueRPMValues = {{1000, 100}, {3000, 300}, {7000, 100}};
    // Between the rows the torque is interpolated: 1500 gives 150, times the factor of 2. Below
    // the first row and at the last one there is none.
    for (Vector2 row : {Vector2{999, 0}, {1500, 300}, {7000, 0}})
        EXPECT_FLOAT_EQ(drivetrain->CalcEngineTorque(2, row.x), row.y);
    drivetrain->CalcValues(1, true);
    EXPECT_EQ(drivetrain->maxTorqueRPM, 3000);
    // Past 3000 the torque falls as 450 - 0.05 * rpm, so torque times rpm is greatest at 4500.
    EXPECT_NEAR(drivetrain->maxPowerRPM, 4500, 10);
}

TEST_F(DrivetrainTest, AShiftPassesThroughNeutralWithTheClutchOpen) {
    AddRestingCar();
    drivetrain->automatic = false;
    driver->gear = 2;
    SpeedUpTo(30);
    // Cleared here, so that the checks below see when this shift sets it.
    drivetrain->shiftTriggered = false;
    driver->gear = 3;
    RunFrames(2); // asked for in the first, begun in the second
    // Each half of the shift takes 0.5 * 0.33 = 0.165 seconds; the tolerance allows for one frame.
    EXPECT_NEAR(DriveUntil([&] { return drivetrain->gear == drivetrain->neutral; }), 0.5 * 0.33, 0.021);
    EXPECT_FALSE(drivetrain->shiftTriggered);
    EXPECT_NEAR(DriveUntil([&] { return drivetrain->gear == 3; }), 0.5 * 0.33, 0.021);
    // The clutch closes only after the new gear is in, and the change counts as finished once it
    // is fully closed.
    EXPECT_EQ(drivetrain->clutch.GetClutchPosition(), 0);
    EXPECT_TRUE(drivetrain->shiftTriggered);
    DriveUntil([&] { return drivetrain->clutch.GetClutchPosition() == 1; });
    EXPECT_FALSE(drivetrain->changingGear);

    // A gear that does not exist must not begin a shift.
    drivetrain->Shift(7);
    EXPECT_FALSE(drivetrain->changingGear);
}

TEST_F(DrivetrainTest, DrivesTheWheelsOfItsLayoutUnlessBlocked) {
    using enum Drivetrain::Transmissions;
    AddRestingCar();
    for (auto [layout, count] : {std::pair{AWD, 4u}, {FWD, 2}, {XWD, 2}}) {
        drivetrain->SetTransmission(layout);
        EXPECT_EQ(drivetrain->poweredWheels.size(), count);
        // Each of the three layouts drives the front wheels; with XWD these are the only two here.
        EXPECT_TRUE(axles->frontAxle.leftWheel->isPowered);
    }
    drivetrain->BLockWheels();
    driver->wish.throttle = 1;
    RunSeconds(1);
    EXPECT_NEAR(Speed(), 0, 0.01);
    drivetrain->UnlockWheels();
    // The throttle is still held, so the car drives off as soon as its wheels are free.
    RunSeconds(3);
    EXPECT_GT(Speed(), 5);
}

TEST_F(DrivetrainTest, RunsDryAndIsStartedAgain) {
    AddCar();
    // Switched off while the tank and the settings are added, so that they are in place when the
    // car starts.
    car->SetActive(false);
    Handle<FuelTank> tank = car->CreateChild("Tank")->Add<FuelTank>();
    drivetrain->fuelTanks = {tank};
    drivetrain->canStall = true;
    driver->autoHandBrake = false; // it would shut the idling throttle
    car->SetActive(true);
    RunSeconds(3);
    // An empty tank weighs 10, as checked below, so the 50 units of fuel make up the other 36.86.
    EXPECT_NEAR(tank->Get<RigidBody>()->Mass(), 46.86, 0.01);
    EXPECT_NEAR(dynamics->normalForceF + dynamics->normalForceR, 1046.86 * 9.81 / 2, 20);

    tank->SetCurrentFuel(0.001f);
    SpeedUpTo(20);
    // The tank is a body of its own and must not be left behind when the car speeds up.
    EXPECT_LT(tank->Transform().LocalPosition().Length(), 0.01);
    driver->wish.throttle = 1;
    DriveUntil([&] { return drivetrain->rpm < 20; });
    EXPECT_FALSE(drivetrain->fuel);
    EXPECT_EQ(tank->Get<RigidBody>()->Mass(), 10);

    tank->SetCurrentFuel(100);
    // Filling stops at the capacity of 50.
    EXPECT_EQ(tank->CurrentFuel(), 50);
    driver->wish = {.startEngine = true};
    EXPECT_LT(DriveUntil([&] { return drivetrain->rpm > 1000; }), 1);
}

} // namespace Kordyn
