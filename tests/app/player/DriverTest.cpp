/*
 * Puts the driver at the wheel of a car, on an open test ground or in a town, and checks where it
 * ends up, how fast it went and what it touched. A test first loads a scene, hands the driver a
 * car with Take() and sets it down with Put(); then it calls on the driver to follow a line, park,
 * chase or find a place. Those calls return once the manoeuvre is over, so what has to be measured
 * on the way is gathered in a subscription to driver.stepped.
 */
#include "engine/base/Random.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "game/vehicles/physics/CarBuilder.h"
#include "game/vehicles/physics/TestGround.h"
#include "game/world/roads/CrossroadSegment.h"
#include "game/world/town/Places.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {
namespace {

using namespace engine;

class DriverTest : public PlayerTest {
protected:
    static constexpr Vector3 field = {70, 0, 500}; // open asphalt on the test ground

    DriverTest() { StartCore(); }

    void LoadScene(std::string_view path) {
        Answer<Handle<Scene>> loading = scenes.Load(path);
        player.WaitUntil(path, [&] { return loading.IsDone(); });
    }
    // Needs a car that the driver has taken. The car is set half a metre above the pose, robbed of
    // any speed left from before, and given a second to drop and come to rest.
    void Put(const GroundPose& pose) {
        Handle<SceneObject> car = &driver.Car();
        car->Transform().SetPose(pose.place + Vector3::Up() * 0.5f,
                                 Quaternion::AngleAxis(ToDegrees(pose.yaw), Vector3::Up()));
        car->Get<RigidBody>()->SetVelocity({});
        player.Wait(1);
    }
    void StartOnTestGround() {
        LoadScene("Scenes/TestGround");
        driver.Take(scenes.Find<Kordyn::TestGround>()->Car());
        Put({field});
    }
    void StartInTown(std::string_view scene, std::string_view spot) {
        LoadScene(scene);
        driver.Take(Kordyn::CarBuilder::CreateNewCar());
        Put(GroundPose::Of(*Places::Find(spot)));
    }
    Handle<SceneObject> AddBox(const Vector3& place, const Vector3& size) {
        Handle<SceneObject> box = Create("Box");
        box->Transform().SetPosition(place + Vector3::Up() * size.y / 2);
        box->Add<BoxCollider>()->SetSize(size);
        return box;
    }
    GroundPose CarPose() const { return GroundPose::Of(driver.Car()); }
    float Kmh() const { return driver.Car().Get<RigidBody>()->Velocity().Length() * 3.6f; }
};

TEST_F(DriverTest, DrivesAFigureOfEightOnItsLineAndTwiceAlike) {
    constexpr float radius = 25, runUp = 50;
    const Vector3 centre = field + Vector3{0, 0, runUp};
    std::vector<Vector3> line = {field};
    for (float side : {1.f, -1.f}) {
        // A circle of radius 25 is 157.08 m long, so the points run from 0 to 156. The half metre
        // taken off keeps out point 157, which would lie 8 cm short of the start.
        for (float metres = 0; metres < 2 * Pi * radius - 0.5f; ++metres)
            line.push_back(GroundPose{centre}.After(metres, side / radius).place);
    }
    line.insert(line.end(), {centre, centre + Vector3{0, 0, runUp + 10}});

    float worst = 0, slowest = 100;
    Subscription watching = driver.stepped.Add([&] {
        Vector3 place = CarPose().place - centre;
        if (std::abs(place.x) < 0.3f) return; // on the straight that leads in and out
        // The circles have their centres 25 to either side of the crossing, and the sign of x
        // tells which one the car is on. At x = 50, z = 0 the distance to (25, 0, 0) is 25, a
        // deviation of 0.
        worst =
            std::max(worst, std::abs(FlatDistance(place, {std::copysign(radius, place.x), 0, 0}) - radius));
        slowest = std::min(slowest, Kmh());
    });
    std::vector<Vector3> ends;
    for (int run = 0; run < 2; ++run) {
        StartOnTestGround();
        driver.Follow(line);
        ends.push_back(CarPose().place);
    }
    EXPECT_LT(worst, 0.5);
    EXPECT_GT(slowest, 38);
    // Exact equality, no tolerance: after the scene is loaded anew, the same line has to be driven
    // in precisely the same way.
    EXPECT_EQ(ends[0], ends[1]);
}

TEST_F(DriverTest, ParksBetweenBoxesWithoutTouchingThem) {
    struct Case {
        const char* name;
        GroundPose bay; // seen from the car
        BayEntry entry;
        Vector3 toBox; // on either side of the bay
        Vector3 boxSize;
    };
    const Case cases[] = {
        {"forwards", {{10, 0, 12}, Pi / 2}, BayEntry::Forwards, {0, 0, 2.5f}, {4.5f, 1.4f, 1.8f}},
        {"backwards", {{8, 0, 8}, -Pi / 2}, BayEntry::Backwards, {0, 0, 2.5f}, {4.5f, 1.4f, 1.8f}},
        {"at the kerb", {{3, 0, 12}, 0}, BayEntry::AnyWay, {0, 0, 5.5f}, {1.8f, 1.4f, 4.2f}}};
    StartOnTestGround();
    Vector3 start = field;
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        // Each case moves 60 m on, away from the boxes of the last one, which stay where they are.
        // The car faces along z, so the bay can be added to its place without turning it.
        Put({start += Vector3{0, 0, 60}});
        const GroundPose bay = {start + one.bay.place, one.bay.yaw};
        // One box on each side. Boxes 1.8 wide with centres 2.5 from the bay's leave a gap of 3.2;
        // at the kerb, 4.2 long and 5.5 away, they leave 6.8.
        for (float side : {1.f, -1.f}) AddBox(bay.place + one.toBox * side, one.boxSize);
        AddBox(bay.place + Vector3{one.boxSize.x / 2 + 0.9f, 0, 0}, {0.5f, 0.14f, 30});
        driver.Park(bay, one.entry);
        EXPECT_LT(FlatDistance(CarPose().place, bay.place), 0.3);
        EXPECT_NEAR(ToDegrees(TurnBetween(CarPose().yaw, bay.yaw)), 0, 3);
        EXPECT_EQ(driver.Touched(), std::vector<std::string>());
    }
}

TEST_F(DriverTest, SaysWhereHeIsStuck) {
    StartOnTestGround();
    AddBox(field + Vector3{0, 0, 12}, {20, 2, 1});
    driver.speed = 10;
    try {
        driver.Follow({field, field + Vector3{0, 0, 30}});
        FAIL() << "he drove through a wall";
    } catch (const PlayerFailure& failure) {
        // The text breaks off after 50, so any place from z = 500 to 509 will do, short of the
        // wall that begins at 511.5.
        EXPECT_TRUE(std::string_view(failure.what()).starts_with("could not follow a line: stuck at 70.0 50"))
            << failure.what();
    }
    EXPECT_GE(driver.Touched().size(), 3u) << "he backed out and tried again";
}

TEST_F(DriverTest, ChasesWhatMovesAndStopsInATrigger) {
    StartOnTestGround();
    Handle<SceneObject> quarry = Create("Quarry");
    GroundPose fleeing = {field + Vector3{0, 0, 30}};
    Subscription moving = driver.stepped.Add([&] {
        fleeing = fleeing.After(8 * float(Player::frameTime), -1 / 40.f);
        quarry->Transform().SetPosition(fleeing.place);
    });
    quarry->Transform().SetPosition(fleeing.place);
    // The limit of 60 s ends a chase that never catches up, and the expectation below then tells
    // the two ways out apart.
    driver.Chase(quarry, 0,
                 [&] { return FlatDistance(CarPose().place, fleeing.place) < 6 || GameTime() > 60; });
    EXPECT_LT(GameTime(), 60);

    Handle<BoxCollider> trigger = AddBox(field + Vector3{-20, 0, 20}, {6, 3, 6})->Get<BoxCollider>();
    trigger->SetTrigger(true);
    driver.StopIn(*trigger);
    EXPECT_FALSE(trigger->Inside().empty());
    EXPECT_LT(FlatDistance(CarPose().place, trigger->Transform().Position()), 1);
}

TEST_F(DriverTest, DrivesBetweenRandomSpotsOfTheSmallTownAndTouchesNothing) {
    StartInTown("Scenes/SmallTown", "Home");
    std::span<const Ref<SceneObject>> spots = scenes.Find<Places>()->Object().Children();
    // The fixed seed gives the same trips in every run, so a failure can be repeated. Each trip
    // starts where the last one ended.
    Random random(22);
    for (int trip = 0; trip < 20; ++trip) {
        const SceneObject& spot = *spots[std::size_t(random.Range(0, int(spots.size())))];
        SCOPED_TRACE(spot.Name());
        driver.DriveTo(spot.Name());
        EXPECT_LT(FlatDistance(CarPose().place, spot.Transform().Position()), 4);
        ASSERT_EQ(driver.Touched(), std::vector<std::string>());
    }
}

TEST_F(DriverTest, CrossesTheTownByTheRulesAndParks) {
    StartInTown("Scenes/Town", "Home.exit1");
    for (const auto& lights : scenes.FindAll<TrafficSystem::CrossroadSegment>())
        lights->SetTrafficLightsEnabled(false); // they change only while a level runs
    driver.speed = 80;
    driver.keepsRules = true;
    for (const char* bay : {"Lookout.bay1", "Docks.bay2", "Bakery.bay2"}) {
        driver.Park(bay);
        ASSERT_EQ(driver.Touched(), std::vector<std::string>()) << bay;
    }
}

TEST_F(DriverTest, TakesALongVehicleRoundCornersAndIntoALayBy) {
    LoadScene("Scenes/SmallTown");
    Handle<SceneObject> bus = Kordyn::CarBuilder::CreateNewCar();
    // Makes a bus out of an ordinary car: the collider is scaled to 2.3 by 10, and the wheels move
    // outwards by a factor of 1.6 and apart lengthwise by 1.9. This is done before Take(), so the
    // driver receives the finished vehicle.
    bus->Child("ColliderDown")->Transform().SetLocalScale({2.3f, 0.2f, 10});
    for (const char* wheel : {"wheelFL", "wheelFR", "wheelRL", "wheelRR"}) {
        Transform& place = bus->Child(wheel)->Transform();
        place.SetLocalPosition(Scale(place.LocalPosition(), {1.6f, 1, 1.9f}));
    }
    driver.Take(bus);
    Put(GroundPose::Of(*Places::Find("Home.exit2")));
    driver.Park("Stop1.mark");
    driver.DriveTo("North");
    EXPECT_EQ(driver.Touched(), std::vector<std::string>());
}

TEST_F(DriverTest, HaltsAtAStopSign) {
    StartInTown("Scenes/SmallTown", "Home");
    Put({{-2, 0, -60}, Pi});
    float slowest = 100;
    Subscription watching = driver.stepped.Add([&] {
        // Speed is noted only within 3 m of the expected stop, 38 m ahead, so that standing still
        // at the start does not count. If the car never came near, 100 would remain and the test
        // would fail.
        if (FlatDistance(CarPose().place, {-2, 0, -98}) < 3) slowest = std::min(slowest, Kmh());
    });
    driver.keepsRules = true;
    driver.DriveTo("Bakery");
    EXPECT_LT(slowest, 0.5);
}

TEST_F(DriverTest, KeepsLimitsAndWaitsAtRedAndBehindACar) {
    StartInTown("Scenes/SmallTown", "Stop1");
    Put({{-80, 0, -6}, Pi / 2});
    Handle<RigidBody> ahead = AddBox({-50, 0, -6}, {4, 1.4f, 1.8f})->Add<RigidBody>();
    auto switchLights = [](TrafficSystem::LightState state) {
        for (const auto& lights : scenes.FindAll<TrafficSystem::CrossroadSegment>()) {
            lights->trafficLightsEnabled = true;
            lights->lightState = state;
        }
    };
    switchLights(TrafficSystem::LightState::Red);
    std::vector<float> stops;
    float stood = 0, fastest = 0;
    Subscription watching = driver.stepped.Add([&] {
        fastest = std::max(fastest, Kmh());
        stood = Kmh() < 0.5f ? stood + float(Player::frameTime) : 0;
        if (stood < 8) return;
        stood = 0;
        stops.push_back(CarPose().place.x);
        // `ahead` no longer holds once its object is destroyed. So the first stop of 8 s removes
        // the car in front, and the second one, at the red light, turns it green.
        ahead ? ahead->Object().Destroy() : switchLights(TrafficSystem::LightState::Green);
    });
    driver.speed = 100;
    driver.keepsRules = true;
    driver.DriveTo("Stop1");
    ASSERT_EQ(stops.size(), 2u);
    EXPECT_NEAR(stops[0], -57, 2.5);
    EXPECT_NEAR(stops[1], -22.5, 1.5) << "the nose is before the line at -19";
    // `speed` would allow 100, so it is the limits that hold the car to about 45.
    EXPECT_NEAR(fastest, 45, 5);
    EXPECT_EQ(driver.Touched(), std::vector<std::string>());
}

} // namespace
} // namespace Lotmark
