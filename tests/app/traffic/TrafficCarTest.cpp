/*
 * Puts single cars or short queues on lanes and checks how they brake, wait, turn, complain, crash
 * and vanish. The usual path is to find a lane by its properties, hold its light, stand the
 * player's car somewhere, spawn a car with Put on a route of lanes at a point index, and sample it
 * while the simulation steps. Tests that repeat a scene in a loop end each round with
 * DisableAllBehaviours, so that one round's car can't disturb the next. Lane limits are in km/h,
 * car speeds in m/s.
 */
#include "engine/audio/AudioSource.h"
#include "engine/physics/RoadWheel.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/world/traffic/TrafficCarVisualUpdate.h"
#include "tests/app/traffic/TrafficTest.h"

namespace TrafficSystem {

using namespace engine;

namespace {

class TrafficCarTest : public TrafficTest {
protected:
    // The values are indices into the shared materials that Shines reads, so they must follow the
    // order of the material slots: 1, 2 and 3.
    enum Lamp { BrakeLight = 1, LeftBlinker, RightBlinker };

    TrafficCarTest() { DriveOffAlone(); }

    static bool Shines(const TrafficCar& car, Lamp lamp) {
        // Only the first of the simpler bodies is looked at. A blinker may read as dark between
        // two flashes, so callers gather the result over many steps or wait for it.
        const Renderer& simpler = *car->Get<TrafficCarVisualUpdate>()->simplerBodies[0];
        return simpler.SharedMaterials().at(lamp)->GetFloat(PropertyId::Of("_Intensity")) > 0;
    }
    void WaitForStop(const TrafficCar& car) {
        // A car that was just put down may still be slower than 0.05 m/s, which would pass for a
        // stop at once, so it first gets two seconds to move off.
        player.Wait(2);
        player.WaitUntil("its stop", [&] { return car->CurrentVelocity() < 0.05f; });
    }
    static Lane RingLane() {
        return FindLane(
            [](TrafficLineGroup& lane) { return lane.maxAllowedSpeed == 80 && lane.points.size() > 70; });
    }
};

TEST_F(TrafficCarTest, StopsAtRedFromFullSpeedWithoutAJerkAndGoesAtGreen) {
    for (auto [limit, variant, turn] : {std::tuple{50.0f, Van, Direction::Straight},
                                        {50, Hatch, Direction::Right},
                                        {80, Pickup, Direction::Straight},
                                        {80, Coupe, Direction::Right}}) {
        SCOPED_TRACE(Format("limit {0}, variant {1}", limit, int(variant)));
        Lane lane = FindLane([limit, turn](TrafficLineGroup& each) {
            return each.maxAllowedSpeed == limit && each.points.size() > 10 && !each.crossing->allwaysGreen &&
                   LaneAfter(each, turn);
        });
        HoldLight(lane, LightState::Red);
        // Starts up to 30 points before the end to leave room for full speed. With 20 points, 20 -
        // 30 is negative and the maximum makes it point 0.
        TrafficCar car =
            Put({lane, LaneAfter(*lane, turn)}, std::max(int(lane->points.size()) - 30, 0), variant);
        car->MaxVelocity = 19;
        player.WaitUntil("the lights", [&] { return car->Braking; });
        // The limit of 50 km/h is 13.9 m/s, so the car must do more than 12.9 when it starts to
        // brake. 80 km/h would be 22.2, so the car's own maximum of 19 counts and the bound is 18.
        EXPECT_GT(car->CurrentVelocity(), std::min(limit / 3.6f, 19.0f) - 1);
        float hardest = 0;
        bool hasShone = false, hasBlinked = false;
        for (int step = 0; step < 600; ++step) {
            float before = car->CurrentVelocity();
            player.Step();
            // Speed lost in a step over the step's 0.02 s is the deceleration: from 15.0 to 14.9
            // m/s makes 5, half of what is allowed.
            hardest = std::max(hardest, (before - car->CurrentVelocity()) / 0.02f);
            hasShone |= Shines(car, BrakeLight);
            hasBlinked |= Shines(car, RightBlinker);
            ASSERT_FALSE(Shines(car, LeftBlinker));
        }
        EXPECT_LT(hardest, 10);
        EXPECT_TRUE(hasShone);
        EXPECT_EQ(hasBlinked, turn == Direction::Right);
        EXPECT_NEAR(BeforeLine(*car, *lane), 1.5, 1.5);
        HoldLight(lane, LightState::Green);
        player.Wait(10);
        EXPECT_FALSE(car->OnCrossroad || car->WaitingOnCrossroad);
        Road().DisableAllBehaviours();
    }
}

TEST_F(TrafficCarTest, AtGreenOneFollowsTheOtherEachTwoSeconds) {
    Lane lane = LaneToLights(50);
    HoldLight(lane, LightState::Red);
    const int last = int(lane->points.size()) - 2;
    StandAt(*lane->points[std::size_t(last / 2)], {12, 0, 0});
    std::vector<TrafficCar> cars;
    for (Variant variant : {Saloon, Van, Hatch, Pickup, Coupe}) {
        // The size is read before the new car is added, so the five cars get the points last - 1
        // down to last - 5. The queue is built from the front, with 3 s for each car to move up.
        cars.push_back(
            Put({lane, LaneAfter(*lane, Direction::Straight)}, last - 1 - int(cars.size()), variant));
        player.Wait(3);
    }
    for (const TrafficCar& car : cars) WaitForStop(car);
    HoldLight(lane, LightState::Green);
    const double start = GameTime();
    player.WaitUntil("all to pass", [&] { return BeforeLine(*cars.back(), *lane) < 0; });
    // The wait ends when the last car passes, so this is the mean per car: 9 s for five cars gives
    // 1.8, and 6.5 to 11.5 s is accepted.
    EXPECT_NEAR((GameTime() - start) / double(cars.size()), 1.8, 0.5);
    for (const TrafficCar& car : cars) EXPECT_FALSE(car->Crashed);
}

TEST_F(TrafficCarTest, KeepsItsSpeedThroughTheRingsBends) {
    TrafficCar car = Put({RingLane()}, 0);
    car->MaxVelocity = 14;
    player.Wait(10);
    // Starts above the car's maximum of 14, so the first sample replaces it. The condition below
    // does the sampling: its comma first updates slowest, then yields Braking.
    float slowest = 100;
    player.WaitUntil("the lane's end",
                     [&] { return slowest = std::min(slowest, car->CurrentVelocity()), car->Braking; });
    EXPECT_GT(slowest * 3.6f, 45);
}

TEST_F(TrafficCarTest, WaitsBehindThePlayerOnTheSteepestSlopeAndFollows) {
    // Gives the index of the first point from which the way to the next rises by more than 0.1 m
    // per metre. Without such a pair adjacent_find returns the end, the index equals the number of
    // points, and the search for the hill rejects the lane.
    auto steepest = [](const TrafficLineGroup& lane) {
        return std::ranges::adjacent_find(lane.points,
                                          [](const auto& a, const auto& b) {
                                              return (b->Position() - a->Position()).Normalized().y > 0.1f;
                                          }) -
               lane.points.begin();
    };
    Lane hill = FindLane([&](TrafficLineGroup& lane) { return steepest(lane) < std::ssize(lane.points); });
    int foot = int(steepest(*hill));
    StandAt(*hill->points[foot + 4], {0, 0.3f, 0});
    player.Set("Handbrake", true);
    TrafficCar car = Put({hill}, std::max(foot - 3, 0), Van);
    WaitForStop(car);
    EXPECT_NEAR(CarDistanceTo(car->Position()) - 4.1, 7.5, 4.5);
    float height = car->Position().y, lowest = height;
    for (int step = 0; step < 800; ++step) {
        if (step == 500) StandAt("TownSquare.mark");
        player.Step();
        lowest = std::min(lowest, car->Position().y);
    }
    // On a slope of 0.1, height lost is a tenth of the way rolled back: sinking by 0.04 m means
    // 0.4 m along the road, just within the limit of 0.5.
    EXPECT_LT((height - lowest) / 0.1, 0.5);
    EXPECT_GT(car->CurrentVelocity(), 4);
    EXPECT_FALSE(car->Crashed);
}

TEST_F(TrafficCarTest, ComplainsOnlyOfAPlayerWhoStandsAcrossItsLane) {
    Lane lane = RingLane();
    for (float turn : {0.0f, 90.0f}) {
        StandAt(*lane->points[30], {}, turn);
        TrafficCar car = Put({lane}, 1);
        car->MaxVelocity = 19;
        bool hasComplained = false;
        for (int step = 0; step < 1800; ++step) {
            player.Step();
            hasComplained |= car->Get<AudioSource>()->IsPlaying() || Shines(car, LeftBlinker);
        }
        EXPECT_EQ(hasComplained, turn != 0);
        // Across the lane the player's car takes up less of its length, so 3 m are taken off
        // instead of 4; 3 to 12 m must remain.
        EXPECT_NEAR(CarDistanceTo(car->Position()) - (turn != 0 ? 3 : 4), 7.5, 4.5);
        Road().DisableAllBehaviours();
    }
}

TEST_F(TrafficCarTest, WaitsBehindAPlayerWhomAWindowHolds) {
    Lane lane = RingLane();
    StandAt(*lane->points[30]);
    Lotmark::GameplayCommands::LockPhysicsInMyCar(Lotmark::GameplayState::Instance());
    TrafficCar car = Put({lane}, 1);
    WaitForStop(car);
    EXPECT_NEAR(CarDistanceTo(car->Position()) - 4, 7.5, 4.5);
}

TEST_F(TrafficCarTest, StopsForAPlayerWhoStandsWhereItTurnsOff) {
    Lane lane = FindLane([](TrafficLineGroup& each) {
        return each.maxAllowedSpeed == 80 && each.points.size() > 10 && each.crossing->allwaysGreen &&
               LaneAfter(each, Direction::Right);
    });
    player.Set("Handbrake", true);
    for (float beyondLane : {0, 4, 8}) {
        SCOPED_TRACE(beyondLane);
        StandAt(*lane->points.back(), {0, 0, beyondLane});
        TrafficCar car = Put({lane, LaneAfter(*lane, Direction::Right)}, int(lane->points.size()) - 2);
        for (int step = 0; step < 600; ++step) {
            player.Step();
            // Asked in each step, because Crashed can clear itself again before the 600 steps are
            // over.
            ASSERT_FALSE(car->Crashed);
        }
        Road().DisableAllBehaviours();
    }
}

TEST_F(TrafficCarTest, WhoTurnsOffBeforeAWaitingPlayerGetsPastHimOrFades) {
    struct Meeting {
        std::string his;
        Direction turn;
        bool comesTowardsIt; // otherwise out of the street that it turns into
        float beyondLane;
        bool leavesRoom;
    };
    for (const auto& [his, turn, comesTowardsIt, beyondLane, leavesRoom] :
         {Meeting{"hatch", Direction::Left, false, 5.5f, true},
          {"hatch", Direction::Left, false, 7, false},
          {"hatch", Direction::Left, true, 15, false},
          {"truck", Direction::Right, false, 5.5f, true}}) {
        SCOPED_TRACE(Format("{0}, {1} m", his, beyondLane));
        Take(his);
        player.Set("Handbrake", true);
        const Lane side = FindLane([turn](TrafficLineGroup& each) {
            return each.crossing->allwaysGreen && each.points.size() > 3 && LaneAfter(each, turn) &&
                   !each.crossing->IncomingGroups(Opposite(each.incomingSide)).empty();
        });
        const Lane after = LaneAfter(*side, turn);
        const Lane lane =
            side->crossing
                ->IncomingGroups(comesTowardsIt ? Opposite(side->incomingSide) : after->outgoingSide)
                .front();
        // Taking off the front of the bounds puts the nose, not the origin, at the given distance,
        // whatever the vehicle's length: with a front 2 m ahead of the origin, 5.5 puts the origin
        // at 3.5.
        StandAt(*lane->points.back(), {0, 0, beyondLane - Car()->totalBounds.Max().z});
        player.Wait(1);
        const Vector3 stood = Car()->Transform().Position();
        TrafficCar car = Put({side, after}, int(side->points.size()) - 2);
        car->routeWrapper->StartingSpawnPoint = nullptr; // another player drove it before
        // Two outcomes end the wait: the car has faded and is no longer Initialized, or the street
        // it turns into has become the first lane of its route.
        player.WaitUntil("his way to be free",
                         [&] { return !car->Initialized || car->Route[0]->groupId == after->GroupId; });
        EXPECT_EQ(car->Initialized, leavesRoom);
        EXPECT_FALSE(car->Crashed);
        EXPECT_LT(CarDistanceTo(stood), 0.1f);
        Road().DisableAllBehaviours();
    }
}

TEST_F(TrafficCarTest, RammedAtRedItIsPushedFlashesAndDrivesOn) {
    Lane lane = LaneToLights(50);
    HoldLight(lane, LightState::Red);
    TrafficCar car = Put({lane, LaneAfter(*lane, Direction::Straight)}, int(lane->points.size()) - 4);
    WaitForStop(car);
    Vector3 stood = car->Position();
    StandAt(*lane->points.back(), {0.5f, 0, -14});
    Push(34);
    player.WaitUntil(
        "the crash", [&] { return car->Crashed; }, 3);
    HoldLight(lane, LightState::Green);
    player.WaitUntil(
        "its hazard lights", [&] { return Shines(car, LeftBlinker) && Shines(car, RightBlinker); }, 1);
    player.Wait(1);
    EXPECT_GT(Distance(car->Position(), stood), 1);
    StandAt(*lane->points.back(), {0, 0, -30});
    // Brackets how long it stays crashed: still so about 3.5 s after its hazard lights were seen,
    // no longer so at 7.5 s.
    player.Wait(2.5);
    EXPECT_TRUE(car->Crashed);
    player.Wait(4);
    EXPECT_FALSE(car->Crashed);
    EXPECT_GT(car->CurrentVelocity(), 3);
}

TEST_F(TrafficCarTest, OneOnItsRoofGoesOnceNobodyLooksAndFreesTheCrossroad) {
    Lane lane = LaneToLights(50);
    HoldLight(lane, LightState::Green);
    StandAt(*lane->points.back(), {-8, 0, -20});
    std::vector<Lane> way = {lane, LaneAfter(*lane, Direction::Straight)};
    TrafficCar wreck = Put(way, int(lane->points.size()) - 2), next = Put(way, 0, Van);
    player.WaitUntil("the crossroad", [&] { return BeforeLine(*wreck, *lane) < -12; });
    wreck->CarRigidbody()->SetVelocity({});
    // Lifted before it is turned over, so that the roof doesn't end up in the road.
    wreck->CarRigidbody()->SetPosition(wreck->Position() + Vector3{0, 1.6f, 0});
    wreck->CarRigidbody()->SetRotation(wreck->Transform().Rotation() * Quaternion::Euler(0, 0, 180));
    player.Wait(15);
    ASSERT_TRUE(wreck->Crashed && wreck->IsVisible());
    EXPECT_LT(next->CurrentVelocity(), 0.2);
    StandAt(*lane->points.back(), {-8, 0, -40}, 180);
    player.WaitUntil("him to look away", [&] { return !wreck->IsVisible(); });
    // Brackets the countdown that runs once it is out of sight: still there after 2.8 s, gone
    // after 3.2 s.
    player.Wait(2.8);
    EXPECT_TRUE(wreck->IsActive());
    player.Wait(0.4);
    EXPECT_FALSE(wreck->IsActive());
    player.Wait(8);
    EXPECT_FALSE(next->OnCrossroad || next->Crashed);

    // The wreck is handed to the spawner for a second life. Marked as crashed, it must still be
    // there after 4 s, longer than the wreck lasted unseen.
    TrafficCar again = As<TrafficCarBehaviour>(
        Road().SpawnTrafficBehaviour(Saloon, wreck->routeWrapper->StartingSpawnPoint, wreck));
    again->Crashed = true;
    again->backOnRoad = false;
    player.Wait(4);
    EXPECT_TRUE(again->IsActive()) << "it kept the countdown of its last life";
}

TEST_F(TrafficCarTest, AtItsRoadsEndItGoesStaysOrLoops) {
    Lane lane = LaneToLights(50);
    StandAt(*lane->points.front(), {0, 0, -10}, 180);
    player.Wait(2);
    int start = int(lane->points.size()) - 3;
    for (RoadEndAction end : {RoadEndAction::Despawn, RoadEndAction::Stay, RoadEndAction::Loop}) {
        TrafficCar car = Put({lane}, start, Hatch, end);
        player.WaitUntil("the end", [&] { return car->Braking && car->TargetVelocity() == 0; });
        player.Wait(1.3);
        EXPECT_EQ(Road().ActiveTrafficBehaviours().size(), end == RoadEndAction::Despawn ? 0 : 1);
        EXPECT_EQ(Distance(car->Position(), lane->points[start]->Position()) < 3, end == RoadEndAction::Loop);
        Road().DisableAllBehaviours();
        // Whatever the ending, disabling must bring the lane's count back to 0 and the pool back
        // to five hatches, or cars would run out over the rounds.
        EXPECT_EQ(lane->ObjectsOnGroup, 0);
        EXPECT_EQ(Road().EntityBehavioursPool().at(Hatch).size(), 5);
    }
}

TEST_F(TrafficCarTest, PausesAtASignRepeatsItsChoicesAndRollsItsWheelsWhenMoved) {
    Lane lane = LaneToLights(50);
    HoldLight(lane, LightState::Red);
    TrafficCar car = Put({lane, LaneAfter(*lane, Direction::Straight)}, int(lane->points.size()) - 2);
    WaitForStop(car);
    car->Sign = true;
    player.Wait(0.6);
    EXPECT_TRUE(car->Sign);
    player.Wait(0.2);
    EXPECT_FALSE(car->Sign);

    // Takes the earlier choice and resets it to -1, then swaps the route's second lane for the
    // right turn. Asked again from index 0, the car must repeat its first choice and not follow
    // the changed route.
    int chosen = std::exchange(car->routeWrapper->NextCrossroadDirection, -1);
    car->routeWrapper->StartingTrafficRoute->groups[1] = LaneAfter(*lane, Direction::Right);
    car->LastDecisionIndex = 0;
    car->GetCrossRoadDirection(lane->NextGroups());
    EXPECT_EQ(car->routeWrapper->NextCrossroadDirection, chosen);

    car->SetEnabled(false);
    car->CarRigidbody()->SetKinematic(true);
    for (const Handle<RoadWheel>& wheel : car->wheelColliders) wheel->SetEnabled(false);
    Handle<Transform> hub = car->Get<TrafficCarVisualUpdate>()->wheelTransforms[2];
    player.Step(2);
    hub->SetLocalAngles({});
    // Moving 0.16 m must turn the hub by 0.5 rad, about 28.6 degrees, as fits a wheel radius of
    // 0.32 m.
    car->CarRigidbody()->SetPosition(car->Position() + car->Transform().Forward() * 0.16f);
    player.Step(2);
    EXPECT_NEAR(hub->LocalAngles().x, ToDegrees(0.5f), 1);
}

} // namespace

} // namespace TrafficSystem
