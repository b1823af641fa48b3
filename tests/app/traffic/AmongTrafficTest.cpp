/*
 * Puts the player's vehicle among traffic cars and checks that it is neither thrown about nor able
 * to pass through them, above all after a pause. The first half runs alone, for several vehicles,
 * on a lane that leads to traffic lights: a test holds the light, puts cars on the lane and then
 * watches heights, solidity and the way driven. The second half repeats the question in a
 * multiplayer room, whose cars are not placed but searched for until one waits with free road
 * behind it. Whether the vehicle is solid is asked of its multiplayer controller in both.
 */
#include "engine/physics/Queries.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/vehicles/towing/TowController.h"
#include "tests/app/session/RoomTest.h"
#include "tests/app/traffic/TrafficTest.h"

namespace TrafficSystem {
namespace {

using namespace engine;

bool IsSolid() {
    return Lotmark::PlayersCar::Vehicle()->Get<Lotmark::Multiplayer::MultiplayerCarController>()->IsSolid();
}

// Opens the window, lets the given work happen while it is open, and closes it with the same key.
// It returns only once the player is back at the wheel, so what follows sees the state right after
// the pause.
void LookAtMenu(
    Lotmark::Player& player, const std::function<void()>& meanwhile = [] {}) {
    player.Tap("Pause");
    player.Wait(1);
    meanwhile();
    player.Tap("Pause");
    player.WaitUntil("the wheel", [] { return Lotmark::Moment::IsAtWheel(); });
}

// The player's vehicle where cars of the traffic stand, or come while he looks at a window.
class AmongTraffic : public TrafficTest, public testing::WithParamInterface<const char*> {
protected:
    AmongTraffic() {
        DriveOffAlone();
        Lotmark::Gameplay::RentCarTimer::Instance().Prolong(3600);
        // The vehicle has to be chosen before the reload, and everything that asks for Car() comes
        // after the level is ready, as the reload replaces the vehicle.
        Lotmark::Garage::GarageModule::Config()->SetLastSelectedVehicle(GetParam());
        Loader().ReloadVehicle();
        WaitForLevel();
        // Keeps the road empty but for the cars that a test puts there.
        Road().Deactivate();
        if (Car()->GetBelow<Kordyn::TowController>()) HookACar();
        lane = LaneToLights(50);
        middle = lane->points.size() / 2;
    }

    void HookACar() {
        // Set behind the vehicle in its own space and turned like it, then left half a second
        // before the hook is used. If nothing hangs on it, the test could not say anything about
        // towing.
        Load("Cars/Towable")
            ->Transform()
            .SetPose(Car()->Transform().ToWorld({0, 0, -5.6f}), Car()->Transform().Rotation());
        player.Wait(0.5);
        player.Tap("Hook");
        player.Wait(2);
        Check(Car()->GetBelow<Kordyn::TowController>()->IsHooked(), "nothing hangs on the hook");
    }

    TrafficCar PutOnLane(std::size_t pointId, Variant variant) {
        return Put({lane, LaneAfter(*lane, Direction::Straight)}, int(pointId), variant);
    }
    // Three cars at the red light. Answers the last.
    TrafficCar QueueUp() {
        HoldLight(lane, LightState::Red);
        // Clears away the cars of the situation before, as one test runs through several.
        Road().DisableAllBehaviours();
        // Parks the player 30 m aside, so that the queue forms without him.
        StandAt(*lane->points[middle], {30, 0, 0});
        // Each car is put one point further back than the one before: on a lane of 20 points, at
        // 17, 16 and 15. The 3 s between them let each roll on towards the light.
        std::size_t place = lane->points.size() - 2;
        TrafficCar last;
        for (Variant variant : {Saloon, Van, Hatch}) {
            last = PutOnLane(--place, variant);
            player.Wait(3);
        }
        player.WaitUntil("the queue", [&] { return last->CurrentVelocity() < 0.05f; });
        return last;
    }

    // Metres are those from the stop line.
    void BePutBackBesideQueue(float metres) {
        QueueUp();
        // Only now, since QueueUp has parked the vehicle elsewhere. It stands 3.5 m beside the
        // lane, level with the chosen spot of the queue.
        StandAt(*lane->points.back(), {3.5f, 0, -metres});
        player.Wait(1);
        Lotmark::BaseGameRecorder::Instance()->ForgetPast(); // or what tows would be rewound
        player.Tap("Reset");
    }
    void StandBehindWindow(float aside, float turn) {
        // The light is green, so the player's vehicle is what the coming cars have to stop for.
        HoldLight(lane, LightState::Green);
        Road().DisableAllBehaviours();
        StandAt(*lane->points[middle], {aside, 0, 0}, turn);
        player.Wait(1);
        LookAtMenu(player, [this] {
            // Three cars start at the beginning of the lane, 13.3 s apart, which makes 40 s in
            // all. They must halt before him; if one ended up inside him, he would not be solid
            // after the window closes.
            for (Variant variant : {Saloon, Van, Hatch}) {
                PutOnLane(0, variant);
                player.Wait(13.3);
            }
        });
        EXPECT_TRUE(IsSolid()) << "a car has driven into him";
    }
    void FindCarInHimBehindWindow() {
        HoldLight(lane, LightState::Red);
        Road().DisableAllBehaviours();
        StandAt(*lane->points[middle]);
        player.Wait(1);
        // The van is put on the very point where he stands, so the two overlap when the window
        // closes. He must not be solid then, or they would be pushed apart; ExpectToDriveOff later
        // asks that he is solid again.
        LookAtMenu(player, [this] { PutOnLane(middle, Van); });
        EXPECT_FALSE(IsSolid());
    }

    void ExpectThatNobodyFlies() {
        constexpr float bounce = 0.2f; // metres
        // The heights at the start, for every part of the player's vehicle and for the traffic
        // cars present now.
        std::vector<std::pair<Handle<Transform>, float>> heights;
        for (const auto& part : Car()->vehicles)
            heights.emplace_back(&part->Transform(), part->Transform().Position().y);
        for (const TrafficCar& car : Cars()) heights.emplace_back(&car->Transform(), car->Position().y);
        // Starts at zero, so sinking does not count, only rising above the starting height.
        float highest = 0;
        for (int step = 0; step < 200; ++step) {
            player.Step();
            for (const auto& [each, height] : heights)
                highest = std::max(highest, each->Position().y - height);
        }
        EXPECT_LT(highest, bounce);
    }
    void ExpectToDriveOff() {
        // Green also lets a queue ahead of him drive away, which may otherwise block his path.
        HoldLight(lane, LightState::Green);
        const Vector3 start = Car()->Transform().Position();
        player.Hold("Throttle", 4);
        EXPECT_GT(CarDistanceTo(start), 3);
        EXPECT_TRUE(IsSolid());
    }

    Lane lane;
    std::size_t middle = 0;
};
// Runs each test once for every one of these vehicles.
INSTANTIATE_TEST_SUITE_P(, AmongTraffic, testing::Values("hatch", "truck", "bus", "pickup"));

TEST_P(AmongTraffic, HeIsNeverLiftedNorThrownThrowsNobodyAndDrivesOff) {
    const std::pair<const char*, std::function<void()>> situations[] = {
        {"put back beside the first of a queue", [this] { BePutBackBesideQueue(8); }},
        {"beside the second", [this] { BePutBackBesideQueue(16); }},
        {"beside the last", [this] { BePutBackBesideQueue(24); }},
        {"before the last", [this] { BePutBackBesideQueue(21); }},
        {"40 s behind a window", [this] { StandBehindWindow(0, 0); }},
        {"so too, askew", [this] { StandBehindWindow(0, -20); }},
        {"so too, across the lane", [this] { StandBehindWindow(4, -90); }},
        {"a car stands in him", [this] { FindCarInHimBehindWindow(); }}};
    for (const auto& [name, comeThere] : situations) {
        SCOPED_TRACE(name);
        comeThere();
        ExpectThatNobodyFlies();
        ExpectToDriveOff();
    }
}

TEST_P(AmongTraffic, WhoTouchesACarAndPausesCannotDriveThroughIt) {
    const TrafficCar last = QueueUp();
    int touched = 0;
    for (float turn : {-60, -40, -20, 0, 8, 20, 40, 90}) {
        const Quaternion heading = last->Transform().Rotation() * Quaternion::Euler(0, turn, 0);
        // The aim is 2 m behind the middle of the last car, and the vehicle's front starts 5 m
        // short of it. With a front 2.2 m ahead of its own middle, the vehicle stands 7.2 m back
        // along the heading.
        const Vector3 start = last->Transform().ToWorld({0, 0.02f, -2}) -
                              heading * Vector3{0, 0, Car()->totalBounds.Max().z + 5};
        Car()->PlaceAt(start, heading);
        player.Wait(0.5);
        // Taken anew for each turn, as the car may have been moved by the one before.
        const Vector3 stood = last->Position();
        auto isPushed = [&] { return Distance(stood, last->Position()) > 0.01f; };
        player.Set("Throttle", true);
        // Stops at the first step in which the car has moved by a centimetre, so the pause falls
        // into the touch itself.
        for (int step = 0; step < 400 && !isPushed(); ++step) player.Step();
        player.Set("Throttle", false);
        touched += isPushed();
        LookAtMenu(player);
        EXPECT_TRUE(IsSolid()) << turn;
        Car()->PlaceAt(start, heading);
        player.Wait(6);
    }
    // A turn that misses the car proves nothing, so at least five of the eight must have touched
    // it.
    EXPECT_GT(touched, 4);
}

class LongWaitAmongTraffic : public Lotmark::RoomTest {
protected:
    using RoomCar = Lotmark::Multiplayer::RoomCars::TrafficCar;

    // The clock is shared by all crossings and would stay stopped for the tests after this one.
    ~LongWaitAmongTraffic() override { TrafficCrossing::roomClock = nullptr; }

    void DriveOffAmongThoseWhoWait() {
        // Set before joining, so that the lights stand still from the start.
        TrafficCrossing::roomClock = [] { return 22.0; }; // so that some do so for good
        JoinAndDriveOff();
    }
    // One with so many metres of free road behind it.
    RoomCar FindWaiting(float room) {
        RoomCar found;
        auto waits = [=](const RoomCar& car) {
            const Transform& place = car->Transform();
            // Waiting means active, braking and almost at rest, within 200 m of the player. The
            // box behind begins 3 m back and is as long as the room: for 8 it reaches from 3 to 11
            // m. The car itself is ignored.
            return car->Object().IsActive() && car->behavior->Braking &&
                   car->behavior->CurrentVelocity() < 0.05f && CarDistanceTo(place.Position()) < 200 &&
                   !OverlapBox(place.ToWorld({0, 1, -3 - room / 2}), {0.9f, 0.5f, room / 2}, place.Rotation(),
                               {.layers = LayerMask::Of({"TrafficCar"}), .ignore = &car->Object()});
        };
        player.WaitUntil("a car that waits, and room behind it", [&] {
            for (const RoomCar& car : Lotmark::Multiplayer::RoomCars::TrafficCars())
                if (waits(car)) found = car;
            return bool(found);
        });
        return found;
    }
    static void StandBehind(const RoomCar& car, float metres) {
        const BoxCollider& box = *car->Get<BoxCollider>();
        // The distance between the two middles at which the bumpers just meet. With a box centred
        // at 0.1 and 4.2 long and a front at 2.1, it is 0.1 - 2.1 - 2.1 = -4.1; for a gap of 2 m
        // he is put at -6.1.
        const float touching = box.Centre().z - box.Size().z / 2 - Car()->totalBounds.Max().z;
        Car()->PlaceAt(car->Transform().ToWorld({0, 0.02f, touching - metres}), car->Transform().Rotation());
    }
};

TEST_F(LongWaitAmongTraffic, NorCanHeInARoom) {
    DriveOffAmongThoseWhoWait();
    // Counts only the tries in which the car ahead has stayed; one that drove off is replaced by
    // another.
    for (int tried = 0; tried < 3;) {
        const RoomCar ahead = FindWaiting(8);
        const Vector3 stood = ahead->Transform().Position();
        StandBehind(ahead, 0);
        player.Wait(0.5);
        LookAtMenu(player);
        player.Wait(0.5); // the room's cars come back a moment later
        if (Distance(stood, ahead->Transform().Position()) > 0.5f) continue; // it has driven off
        EXPECT_TRUE(IsSolid());
        EXPECT_EQ(ahead->Object().Layer(), Layers::Find("TrafficCar"));
        ++tried;
    }
}

TEST_F(LongWaitAmongTraffic, APauseJustBeforeACrashDoesNotSpareIt) {
    DriveOffAmongThoseWhoWait();
    for (float metres : {1, 2, 3}) {
        const RoomCar ahead = FindWaiting(14);
        const Vector3 stood = ahead->Transform().Position();
        StandBehind(ahead, metres);
        Car()->Body()->SetVelocity(ahead->Transform().Forward() * 25);
        // Shown directly, right after the push: at 25 m/s a gap of 1 m is gone in 0.04 s, so there
        // is no time for anything in between.
        Core::UI()->GetWindow("UIGameplayMenu")->Show();
        player.Wait(1);
        Core::UI()->GetWindow("UIGameplayMenu")->Hide();
        player.Wait(1);
        // Had he passed through the car or lost his speed in the pause, it would still stand where
        // it was.
        EXPECT_GT(Distance(stood, ahead->Transform().Position()), 1) << metres << " m before it";
    }
}

} // namespace
} // namespace TrafficSystem
