/*
 * Follows whole vehicles through collisions, cruise control, the phases of the game and towing.
 * Each test takes or gives a vehicle, steers it through the driver's wish and reads positions,
 * shared properties or recorded events. CountHits subscribes to the vehicle held at that moment,
 * so it has to come after Take, and its results gather in the fixture for the rest of the test.
 */
#include "engine/physics/Contact.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "tests/game/fleet/FleetTest.h"

namespace Lotmark {

namespace {

using Kordyn::DrivingProperties;

class EntitiesTest : public FleetTest {
protected:
    EntitiesTest() { Enter(); }

    void CountHits() {
        // The subscription is kept in the fixture so that it outlasts this method. The speed is
        // read inside the event, which shows whether that is raised with the speed from before the
        // impact.
        counting = vehicle->VehicleCollision.Add(
            [this](const Contact&) { hits.push_back(vehicle->Velocity() * 3.6f); });
    }
    // Degrees between cab and trailer, 0 when they are in line. It needs a vehicle that has a
    // trailer.
    float Bend() const {
        return Angle(body->Transform().Forward(), vehicle->Trailer()->Transform().Forward());
    }

    std::vector<float> hits; // km/h
    Subscription counting;
};

TEST_F(EntitiesTest, ASecondCarLeavesThePlayersSwitchesAloneAndAWallEndsCruiseControl) {
    Take("hatch");
    CountHits();
    SpeedUpTo(30);
    driver->wish = {};
    RunFrames();
    DrivingProperties::Tempomat()->SetValue(true);
    DrivingProperties::LeftBlinkers()->SetValue(true);
    Handle<Car> other = Spawn("saloon", {20, 0, 0})->Get<Car>();
    RunSeconds(1);
    EXPECT_TRUE(DrivingProperties::Tempomat()->Value());
    EXPECT_TRUE(car->LeftBlinkers->Value());
    EXPECT_FALSE(other->LeftBlinkers->Value());
    EXPECT_EQ(other->Body()->Mass(), 1450);
    EXPECT_NEAR(DrivingProperties::Tachometer()->Value(), car->Drivetrain()->rpm / car->Drivetrain()->maxRPM,
                1e-4);

    // At 30 km/h the car covers 8.3 m in the second that follows, so it surely meets the cone.
    // That must neither end cruise control nor count as a hit, as the single hit expected below
    // confirms.
    Handle<SceneObject> cone = AddBox(Position() + Vector3{0, 0.5f, 4}, {0.3f, 1, 0.3f});
    cone->SetLayer(Layers::Find("IgnoreVehicleCollisions"));
    cone->Add<RigidBody>();
    RunSeconds(1);
    EXPECT_TRUE(DrivingProperties::Tempomat()->Value());
    cone->Destroy();

    AddBox(Position() + Vector3{0, 1, 10}, {10, 2, 1});
    RunSeconds(3);
    EXPECT_FALSE(DrivingProperties::Tempomat()->Value());
    ASSERT_EQ(hits.size(), 1u);
    EXPECT_NEAR(hits[0], 30, 3) << "the speed before the impact";
}

TEST_F(EntitiesTest, TheFastestNeverPassALampPost) {
    Handle<SceneObject> lamp = Load("Town/Props/StreetLamp");
    lamp->Transform().SetPosition({0, 0, 20});
    for (auto [id, kmh] : {std::pair{"coupe", 240.f}, {"bike", 190.f}}) {
        for (int phase = 0; phase < 10; ++phase) {
            // At 240 km/h a car moves 1.33 m in a step of 0.02 s and could jump over a thin post.
            // Each phase shifts the start by a tenth of a step, here 0.13 m, so that ten of them
            // try the whole gap.
            Take(id, {0, 0, kmh / 3.6f * 0.002f * float(phase)});
            body->SetVelocity({0, 0, kmh / 3.6f});
            RunSeconds(2);
            EXPECT_LT(Position().z, 20) << id << " in phase " << phase;
        }
    }
}

TEST_F(EntitiesTest, ACarDrivesOnlyOnceTheGameHasStartedAndAChangedOneAtOnce) {
    Give("hatch");
    driver->wish = {.throttle = 1};
    RunSeconds(2);
    EXPECT_NEAR(Kmh(), 0, 1);
    GameplayState::Instance()->OnGameStarted();
    SpeedUpTo(20);

    // A car given while the game runs needs no new start signal. After the preload below, the next
    // one has to wait again.
    Give("van");
    EXPECT_LT(SpeedUpTo(20), 3);

    GameplayState::Instance()->OnLevelPreload();
    Give("taxi");
    driver->wish = {.throttle = 1};
    RunSeconds(2);
    EXPECT_NEAR(Kmh(), 0, 1);
}

TEST_F(EntitiesTest, ALockedTruckKeepsItsTrailerAndTheTrailersEventsAreTheTrucks) {
    Take("truck");
    SpeedUpTo(50);
    vehicle->LockPhysics();
    Handle<RigidBody> trailer = vehicle->Trailer()->Body();
    Vector3 locked = trailer->Position();
    driver->wish = {};
    RunSeconds(5);
    // Exact equality is meant: a locked trailer may not drift at all in five seconds.
    EXPECT_EQ(trailer->Position(), locked);
    vehicle->UnlockPhysics();
    vehicle->PlaceAt({50, 0, 0}, {});
    RunSeconds(1);
    // The speed of 50 km/h from before the lock must not come back once the truck is free.
    EXPECT_NEAR(Position().z, 0, 0.1);

    CountHits();
    std::vector<Handle<Vehicle>> entered;
    Subscription watching = vehicle->VehicleTriggerEnter.Add(
        [&](Handle<Vehicle> part, Handle<SceneObject>) { entered.push_back(part); });
    // The trigger stands in front of the wall, so a backing trailer enters it before it strikes.
    // The cab reaches neither.
    AddBox({50, 2, -15}, {10, 4, 1});
    AddBox({50, 2, -13}, {10, 1, 1})->Get<Collider>()->SetTrigger(true);
    driver->wish = {.brake = 0.6f};
    DriveUntil([&] { return !hits.empty(); });
    driver->wish = {.handbrake = 1};
    RunSeconds(2);
    // The handbrake holds the truck against the wall, and lasting contact must not be reported as
    // further hits.
    EXPECT_EQ(hits.size(), 1u);
    ASSERT_EQ(entered.size(), 1u);
    EXPECT_EQ(entered[0].Get(), vehicle->Trailer().Get());
}

TEST_F(EntitiesTest, TheTruckBacksStraightAndNeverFoldsIntoItsCab) {
    Take("truck");
    driver->wish = {.brake = 0.6f};
    DriveUntil([&] { return Position().z < -20; });
    EXPECT_LT(std::abs(vehicle->Trailer()->Body()->Position().x), 0.2);
    EXPECT_LT(Bend(), 2);

    for (auto wish : {Kordyn::DriverInput{.throttle = 0.4f, .steer = 1}, {.brake = 1, .steer = 1}}) {
        // Both runs start from the same place, so the bend of the first does not burden the
        // second.
        vehicle->PlaceAt({}, {});
        driver->wish = wish;
        float most = 0;
        for (int step = 0; step < 1500; ++step) {
            RunFrames();
            most = std::max(most, Bend());
        }
        // Thirty seconds at full lock, forwards and then backwards, must keep the trailer short of
        // a right angle. An upward share of 0.98 allows a lean of about 11 degrees.
        EXPECT_LT(most, 85);
        EXPECT_GT(body->Transform().Up().y, 0.98);
    }
}

} // namespace

} // namespace Lotmark
