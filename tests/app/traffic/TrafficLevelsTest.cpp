/*
 * Checks which traffic manager runs the cars as levels, rooms and the menu come and go, and that
 * faulty settings, resets and signs leave the rest of the traffic working. Level tests add small
 * levels of their own, switch between them and the open world, and after each switch compare the
 * cars in the scene with the counts of the manager in charge. The sign tests drive the player past
 * a sign at a fixed speed and collect the judgements that the sign raises as text.
 */
#include "framework/core/config/Config.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/world/roads/Sign.h"
#include "game/world/roads/SignTrigger.h"
#include "game/world/roads/TrafficGroupTrigger.h"
#include "game/world/traffic/LocalTrafficManager.h"
#include "tests/app/traffic/TrafficTest.h"

namespace TrafficSystem {

using namespace engine;

using Lotmark::GameplayCommands;
using Lotmark::GameplayState;

namespace {

class TrafficLevelsTest : public TrafficTest {
protected:
    static BaseTrafficManager& Local() { return *LocalTrafficManager::Instance(); }
    // Ties three counts together: the cars in the scene, those the manager holds active and the
    // sum over its lanes. A car left by another manager breaks the first pair, a lane not told of
    // a departure the second.
    void ExpectTrafficOf(const BaseTrafficManager& manager) {
        player.Wait(1);
        EXPECT_GE(manager.ActiveTrafficBehaviours().size(), 8);
        EXPECT_LE(Cars().size(), 12);
        EXPECT_EQ(Cars().size(), manager.ActiveTrafficBehaviours().size());
        int counted = 0;
        for (const Lane& lane : manager.TrafficLineGroups()) counted += lane->ObjectsOnGroup;
        EXPECT_EQ(counted, Cars().size());
    }
    // A truck waits for its trigger.
    void AddScriptedLevel() {
        AddLevel("first", "TownSquare.mark")->localTrafficEnabled = true;
        Vector3 at = PlaceOf("TownSquare.mark");
        AddContent("Levels/first.scene.xml", Format(R"(<scene>
            <object name="Start" position="{0} {1} {2}"><CarPlacement/></object>
            <object name="Routes"><TrafficRouteContainer><routes><item triggered="true" routeType="Predefined" roadEndAction="Stay">
              <groupsGUIDS><item value="{3}"/></groupsGUIDS>
              <spawnPoints><item pointId="1" preferedVehicle="Defined" vehicleType="6"/></spawnPoints>
            </item></routes></TrafficRouteContainer></object></scene>)",
                                                    at.x, at.y, at.z, LaneToLights(80)->GUID));
    }
    void ExpectTruckToWait() {
        ExpectTrafficOf(Local());
        auto truck = As<TrafficCarBehaviour>(Local().ActiveTrafficBehaviours().front());
        // Stops only this helper when it fails, so the speed checks are skipped but the calling
        // round goes on.
        ASSERT_EQ(truck->variant, 6);
        EXPECT_LT(truck->CarRigidbody()->Velocity().Length(), 0.2);
        TrafficGroupTrigger::Fired.Raise(0);
        player.Wait(2);
        EXPECT_GT(truck->CurrentVelocity(), 2);
    }
    // Each round goes through a level with its own traffic, a restart of it, a level without
    // traffic, the open world and the menu. Anything left behind by a step would pile up: the
    // route counts are compared with the one taken before the first round, so a single route too
    // many already fails.
    void PlayRounds(int rounds) {
        AllowCars(12);
        DriveOff();
        AddScriptedLevel();
        AddLevel("second", "Docks.yard");
        std::size_t routes = Road().routeContainer->routes.size();
        for (int round = 0; round < rounds; ++round) {
            ExpectTrafficOf(Road());
            Play("first");
            ExpectTruckToWait();
            Loader().RestartLevelNew();
            WaitForLevel();
            ExpectTruckToWait();
            // The level's manager has the open world's routes plus the one scripted above, also
            // after the restart, which must not add it twice.
            EXPECT_EQ(Local().routeContainer->routes.size(), routes + 1);
            Play("second");
            EXPECT_TRUE(Cars().empty());
            EXPECT_FALSE(Road().SpawnPoints().empty());
            Play("level00");
            ExpectTrafficOf(Road());
            Lotmark::Garage::GarageLoader::SkipGarage = [] { return true; };
            Core::States()->SwitchState("menu");
            // Waits for the old game to go first; without this the next wait would be met at once
            // by the state that is about to be left.
            RunUntil([] { return !GameplayState::Instance() || !Car(); });
            EXPECT_TRUE(Cars().empty());
            RunUntil([] { return GameplayState::Instance() && Car(); });
            WaitForLevel();
            EXPECT_EQ(Road().routeContainer->routes.size(), routes);
        }
    }
};
using LongTrafficLevelsTest = TrafficLevelsTest;

TEST_F(TrafficLevelsTest, EachLevelHasTheTrafficThatItAsksFor) {
    PlayRounds(2);
    StopCore();
    player.Step();
    EXPECT_TRUE(scenes.FindAll<TrafficCarBehaviour>(true).empty());
}
TEST_F(LongTrafficLevelsTest, TenRoundsChangeNothing) {
    PlayRounds(10);
}

TEST_F(TrafficLevelsTest, ARoomsManagerHasTheOpenWorldToItself) {
    AllowCars(12);
    DriveOff();
    CarTrafficManager::SetRoomManager(&Local());
    player.Wait(1);
    EXPECT_TRUE(Cars().empty());
    CarTrafficManager::SetRoomManager(nullptr);
    ExpectTrafficOf(Road());
}

TEST_F(TrafficLevelsTest, FaultySettingsAndPointsCostOnlyTheirOwnCars) {
    Begin();
    // Changed between Begin and PressDrive, so that the traffic starts with these settings.
    auto config = Core::Config()->GetDeserializedPropertyTree<TrafficSystemConfig>("CarTraffic");
    config->checkPointsPerFrame = 0;
    config->trafficBehaviourData[Hatch].pathToBehaviourTemplate = "Traffic/nothing";
    config->trafficBehaviourData[Saloon].defaultBehaviourPool = 0;
    config->trafficBehaviourData[Coupe].behaviourPool = {{Performance::DevicePerformanceClass::Fast, 2}};
    PressDrive();
    WaitForLevel();
    StandAt("TownSquare.mark");
    player.Wait(10);
    EXPECT_GE(Cars().size(), 8);
    EXPECT_LE(Cars().size(), 12);
    Road().Deactivate();
    Lane lane = LaneToLights(50);
    // Three reasons for Put to give no car: a variant whose pool is 0, an index one past the last
    // point, and a disabled lane. The last two use the van, whose settings were left alone, so the
    // variant can't be the cause.
    EXPECT_FALSE(Put({lane}, 1, Saloon));
    EXPECT_FALSE(Put({lane}, int(lane->points.size()), Van));
    lane->Disabled = true;
    EXPECT_FALSE(Put({lane}, 1, Van));
}

TEST_F(TrafficLevelsTest, AResetPutsThePlayerIntoNoOtherCar) {
    DriveOffAlone();
    Lane lane = LaneToLights(50);
    TrafficCar other = Put({lane}, 4);
    StandAt(*lane->points[4], {4, 0, 0});
    player.Step(2);
    ASSERT_TRUE(Lotmark::ResetCarPosition::ResetToNearestTrafficPoint(100));
    EXPECT_GT(CarDistanceTo(other->Position()), 4.5f);
}

TEST_F(TrafficLevelsTest, RoundTheRingThePlayerMeetsCars) {
    DriveOff();
    Lane first = FindLane([](TrafficLineGroup&lane) { return lane.maxAllowedSpeed == 80; }), lane = first;
    Car()->Body()->SetCollisions(false);
    std::set<const SpawnPoint*> met;
    // The lane equals first at the start, so the test has to come at the end. It relies on going
    // straight on leading back to the first lane.
    do {
        for (const Ref<TrafficPointData>& point : lane->points) {
            StandAt(*point);
            Car()->LockPhysics();
            // Spends the time a drive at 20 m/s would take: 10 m to the next point make 0.5 s.
            player.Wait(point->transitionLength / 20);
            for (const auto& car : Road().ActiveTrafficBehaviours()) {
                if (CarDistanceTo(car->Position()) < 12)
                    met.insert(car->routeWrapper->StartingSpawnPoint.Get());
            }
        }
        lane = LaneAfter(*lane, Direction::Straight);
    } while (lane != first);
    EXPECT_GE(met.size(), 8);
}

class SignsTest : public TrafficTest, public testing::WithParamInterface<const char*> {
protected:
    // Carries him past the sign at a walking pace, from 20 m before it. He may stand for half a second.
    std::string Pass(const Sign& sign, float turn, bool stops) {
        // Declared before the subscriptions and so destroyed after them, as their callbacks write
        // to it.
        std::string heard;
        int stepsToStand = stops ? 25 : 0;
        Subscription bad =
            Sign::SignViolation.Add([&](const Class& kind) { heard += "-" + std::string(kind.ShortName()); });
        Subscription good =
            Sign::SignObedience.Add([&](const Class& kind) { heard += "+" + std::string(kind.ShortName()); });
        const Transform& post = sign.Transform();
        float across = sign.GetBelow<SignStartLineTrigger>()->Get<BoxCollider>()->Centre().x;
        Car()->PlaceAt(post.ToWorld({across, 0, turn == 0 ? -20.0f : 20.0f}),
                       post.Rotation() * Quaternion::Euler(0, turn, 0));
        // At 5 m/s a step of 0.02 s covers 0.1 m, so 420 steps lead from 20 m before the sign to
        // about 22 m past it. A halt starts after 13 m, about 7 m before the sign, and lasts 25
        // steps or 0.5 s; the loop counts on meanwhile, which shortens the way by 2.5 m.
        for (float metres = 0; metres < 42; metres += 0.1f) {
            bool halts = metres > 13 && stepsToStand-- > 0;
            // Gives each active part with a body the same speed, so that a vehicle of several
            // parts stays together.
            for (const auto& part : Car()->vehicles) {
                if (part->IsActive() && part->Body())
                    part->Body()->SetVelocity(Car()->Transform().Forward() * (halts ? 0.0f : 5.0f));
            }
            player.Step();
        }
        return heard;
    }
};

TEST_P(SignsTest, JudgeThePlayerOnceAndTrafficNever) {
    DriveOffAlone();
    AddLevel("first", "Docks.yard");
    GameplayState::Instance()->SetMissionCarType(GetParam());
    Play("first");
    GameplayState::Instance()->OnGameStarted();
    ASSERT_EQ(Car()->VehicleID(), GetParam());
    const Sign &stop = *scenes.Find<SignStop>(), &noEntry = *scenes.Find<SignNoEntry>();
    // The whole text is compared, so a second judgement, as in "-SignStop-SignStop", fails as well
    // as a wrong one.
    EXPECT_EQ(Pass(stop, 0, false), "-SignStop");
    EXPECT_EQ(Pass(stop, 0, true), "+SignStop");
    EXPECT_EQ(Pass(stop, 180, false), "");
    EXPECT_EQ(Pass(noEntry, 0, false), "-SignNoEntry");
    EXPECT_EQ(Pass(noEntry, 180, false), "");

    StandAt("Docks.yard");
    Lane lane = FindLane([&](TrafficLineGroup& each) {
        return each.stopSign && Distance(each.points.back()->Position(), stop.Transform().Position()) < 9;
    });
    TrafficCar car = Put({lane, lane->nextGroups[0]->group}, int(lane->points.size()) - 3);
    player.WaitUntil("it to pass", [&] {
        // Checked each time the condition is asked, so the sign may not take the traffic car for
        // the player at any moment of its passing.
        EXPECT_EQ(stop.State(), SignState::PlayerOutsideZone);
        return car->Route[0]->groupId != lane->GroupId;
    });
}
INSTANTIATE_TEST_SUITE_P(, SignsTest, testing::Values("hatch", "truck"),
                         [](const auto& row) { return std::string(row.param); });

} // namespace

} // namespace TrafficSystem
