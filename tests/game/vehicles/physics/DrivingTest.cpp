/*
 * Drives the default car over simulated ground and compares where it ends up, how fast it goes and
 * how long it takes with fixed figures. A test puts a car down through the CarTest fixture, writes
 * what the driver wants into driver->wish, and lets simulated time pass with RunSeconds, RunFrames
 * or DriveUntil. It then reads the body, the axles and the drivetrain, often against a start
 * position noted on the way.
 */
#include "tests/game/vehicles/physics/CarTest.h"

// The figures by which the default car is known. A change of the physics that moves them changes every car.
namespace Kordyn {

using DrivingTest = CarTest;

TEST_F(DrivingTest, RestsOnItsSpringsAndFindsBackAfterADrop) {
    AddRestingCar();
    // The wheels together must carry the weight of 1000 kg, 1000 * 9.81 = 9810 N, within one
    // percent, and each spring must be pressed in alike.
    auto expectRest = [&] {
        float load = 0;
        for (const Handle<Wheel>& wheel : axles->allWheels) {
            load += wheel->normalForce;
            EXPECT_NEAR(wheel->compression, 0.123, 0.003);
        }
        EXPECT_NEAR(load, 9810, 98);
        EXPECT_NEAR(Position().y, 0.397, 0.01);
    };
    expectRest();
    Vector3 start = Position();
    RunSeconds(10);
    EXPECT_LT(Distance(Position(), start), 0.001);

    body->SetPosition(start + Vector3::Up());
    RunSeconds(1.5);
    expectRest();
}

TEST_F(DrivingTest, StandsOnASlope) {
    Quaternion slope = Quaternion::Euler(-ToDegrees(Atan(0.1f)), 0, 0);
    ground->Transform().SetRotation(slope);
    for (float heading : {0.0f, 180.0f, 90.0f}) {
        // Height and heading are both turned by the slope, so the car starts parallel to the
        // ground whichever way it faces. A rise of 0.1 is about 5.7 degrees.
        AddCar(slope * Vector3{0, 0.45f, 0}, slope * Quaternion::Euler(0, heading, 0));
        RunSeconds(3);
        Vector3 start = Position();
        RunSeconds(10);
        EXPECT_LT(Distance(Position(), start), 0.01) << heading;
        EXPECT_NEAR(axles->allWheels[0]->radius, 0.34, 0.001);
    }
}

TEST_F(DrivingTest, PullsAwayAndShiftsAlikeAtEveryFrameRate) {
    std::vector<std::vector<double>> runs;
    for (double rate : {50, 30, 144}) {
        AddRestingCar();
        driver->wish.throttle = 1;
        double start = GameTime();
        std::vector<double>& times = runs.emplace_back();
        auto note = [&](const std::function<bool()>& condition) {
            DriveUntil(condition, 1 / rate);
            times.push_back(GameTime() - start);
        };
        // The car passes 50 km/h while the loop below waits for a gear change, so the moment is
        // caught inside that condition, and only the first time. It is appended last, as entry 5;
        // if it was never seen, the 0 pushed instead misses the expected 3.3.
        std::optional<double> at50;
        for (int gear = 2; gear <= 5; ++gear) {
            note([&] {
                if (!at50 && Speed() * 3.6f >= 50) at50 = GameTime() - start;
                return drivetrain->gear == gear && drivetrain->changingGear && drivetrain->rpm > 4900;
            });
        }
        note([&] { return Speed() * 3.6f >= 100; });
        times.push_back(at50.value_or(0));
    }
    // Seconds since full throttle, each with its tolerance: four gear changes, 100 km/h, then 50
    // km/h. Only the run at 50 frames a second is held to them; those at 30 and 144 must agree
    // with each other.
    const double expected[][2] = {{1.8, 0.3}, {3.3, 0.3}, {5.3, 0.3}, {8.4, 0.3}, {9.5, 0.5}, {3.3, 0.2}};
    for (std::size_t i = 0; i < std::size(expected); ++i) {
        EXPECT_NEAR(runs[0][i], expected[i][0], expected[i][1]) << i;
        EXPECT_NEAR(runs[1][i], runs[2][i], 0.1) << i;
    }
}

TEST_F(DrivingTest, EachGearEndsAtTheRevLimit) {
    AddRestingCar();
    drivetrain->automatic = false;
    drivetrain->revLimiter = true;
    drivetrain->revLimiterTime = 0;
    driver->wish.throttle = 1;
    driver->gear = 1;
    for (float kmh : {45, 63, 86, 120, 168}) {
        ++*driver->gear;
        RunSeconds(kmh / 8);
        EXPECT_NEAR(Speed() * 3.6, kmh, kmh * 0.02);
    }
    EXPECT_NEAR(drivetrain->CalculateMaxSpeed(), 148.2, 0.1);
}

TEST_F(DrivingTest, BrakesAndThenBacksUp) {
    struct Stop {
        float kmh, grip, metres, tolerance;
        float backwards; // m/s two seconds later; on a slippery road the driven wheels spin
    };
    // 100 km/h is 27.8 m/s, so a stop in 24 m means about 16 m/s² of braking (27.8² / 48). With
    // half the grip, 44 m means about 8.8 m/s².
    for (Stop stop : {Stop{100, 1, 24, 1.5f, 5}, {50, 1, 6.3f, 0.5f, 5}, {100, 0.5f, 44, 3, 3}}) {
        AddRestingCar();
        SpeedUpTo(stop.kmh + 5);
        DriveUntil([&] { return Speed() * 3.6f <= stop.kmh; });
        dynamics->physicMaterials.emplace_back().grip = stop.grip;
        driver->wish.brake = 1;
        RunFrames(); // the pedal is read after this frame's step
        Vector3 start = Position();
        DriveUntil([&] { return Speed() < 0.05f; });
        EXPECT_NEAR(Distance(Position(), start), stop.metres, stop.tolerance) << stop.kmh << " " << stop.grip;
        // The brake stays pressed after the stop, and the same pedal then drives the car
        // backwards.
        RunSeconds(2);
        EXPECT_LT(Speed(), -stop.backwards);

        driver->wish = {};
        driver->SpeedControl->SetValue(true);
        RunSeconds(3);
        EXPECT_LT(Speed(), 0.1) << "cruise control does not turn it round";
    }
}

TEST_F(DrivingTest, CornersUnderCruiseControl) {
    float mostRoll = 0;
    auto radiusAt = [&](float speed, float steer) {
        AddRestingCar();
        SpeedUpTo(speed * 3.6f);
        driver->SpeedControl->SetValue(true);
        driver->wish.steer = steer;
        RunSeconds(10);
        // Distance over angle gives the radius; both sums leave out the same frame time, so it
        // cancels. At 10 m/s a radius of 21 m means about 0.48 rad/s.
        float way = 0, turned = 0;
        mostRoll = 0;
        for (int i = 0; i < 500; ++i) {
            RunFrames();
            way += body->Velocity().Length();
            turned += body->AngularVelocity().y;
            mostRoll = std::max(mostRoll, Angle(car->Transform().Right(), car->Transform().Right().WithY(0)));
        }
        return way / turned;
    };
    EXPECT_NEAR(radiusAt(10, 0.25f), 21, 21 * 0.03);
    EXPECT_NEAR(radiusAt(15, 1), 14.9, 14.9 * 0.05);
    EXPECT_LT(mostRoll, 1);
    radiusAt(30, 1);
    EXPECT_LT(mostRoll, 5);
    EXPECT_EQ(axles->NumberOfWheelsOnGround(), 4);

    driver->wish.brake = 0.1f;
    RunFrames();
    EXPECT_FALSE(driver->SpeedControl->Value());
}

TEST_F(DrivingTest, AutomaticHandbrakeEndsTheRoll) {
    AddRestingCar();
    SpeedUpTo(20);
    DriveUntil([&] { return Speed() < 3; });
    Vector3 start = Position();
    RunSeconds(5);
    EXPECT_LT(Distance(Position(), start), 1.2);
    EXPECT_NEAR(Speed(), 0, 0.001);

    SpeedUpTo(1);
    DriveUntil([&] { return Speed() < 0.1f; });
    driver->SpeedControl->SetValue(true);
    start = Position();
    RunSeconds(5);
    EXPECT_LT(Distance(Position(), start), 0.01) << "cruise control leaves a standing car alone";
}

TEST_F(DrivingTest, WheelsFeelTheGroundThatTheyAreOn) {
    Ref<PhysicsMaterial> grass = resources.Load<PhysicsMaterial>("Physics/Grass");
    // The patch is 20 long around z = 20 and so covers 10 to 30; the checks at 5, 20 and 40 fall
    // before, on and behind it.
    AddGround({0, 0.005f, 20}, {20, 1, 20})->SetMaterial(grass);
    AddRestingCar();
    dynamics->physicMaterials.resize(2);
    dynamics->physicMaterials[1].physicMaterial = grass;
    dynamics->physicMaterials[1].grip = 0.6f;
    driver->wish.throttle = 0.5f;
    for (auto [z, grip] : {std::pair{5.0f, 1.0f}, {20, 0.6f}, {40, 1}}) {
        DriveUntil([&] { return Position().z > z; });
        for (const Handle<Wheel>& wheel : axles->allWheels) EXPECT_EQ(wheel->gripMaterial, grip);
    }
}

} // namespace Kordyn
