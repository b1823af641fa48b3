/*
 * Puts several games in one room and checks that they share its town: cars, people, paint, signals
 * and traffic lights, and what all that costs. A census reads one game's state into tables by ID;
 * the same census is fetched from a guest, and the two are compared slot by slot. A test opens the
 * server first, then joins or invites. Who comes first drives the traffic, unless shared mode is
 * set, which has to happen before the first join. Further tests remove the driver or the server,
 * send false messages, or block and ram cars.
 */
#include "engine/online/RoomClient.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/Camera.h"
#include "framework/networking/IConnection.h"
#include "framework/networking/NetworkGameTime.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/multiplayer/session/MultiplayerConfigNode.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/RoomMessages.h"
#include "game/multiplayer/world/MultiplayerNavMeshAgent.h"
#include "game/multiplayer/world/MultiplayerNavMeshManager.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "game/multiplayer/world/MultiplayerTrafficManager.h"
#include "game/multiplayer/world/PedestrianWatcher.h"
#include "game/multiplayer/world/RouteFinder.h"
#include "game/multiplayer/world/VisibilityReporter.h"
#include "game/rewind/traffic/PedestrianStateRecorder.h"
#include "game/vehicles/PlayersCar.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"
#include "game/world/pedestrians/NavMeshPoint.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "game/world/traffic/TrafficCarPaint.h"
#include "game/world/weather/DayNightCycle.h"
#include "tests/app/session/RoomTest.h"

namespace Lotmark::Multiplayer {
namespace {

using namespace engine;
using namespace NavMeshPedestrians;
using namespace TrafficSystem;
using TrafficSystem::Multiplayer::MultiplayerTrafficManager;
using TrafficSystem::Multiplayer::RouteFinder;
namespace Networking = Nembrio::Networking;

// One car or person of the room, as one game has it.
struct Sighting {
    bool isActive = false;
    // For cars, that this game controls it; people have it false.
    bool isDriven = false;
    // For people, that they stand still; cars have it false.
    bool isWaiting = false;
    Vector3 place;
    float speed = 0;
    Color paint;
    char signal = ' '; // that a car gives: L, R, or H for its hazard lights
};

// What one game has of the town at one moment.
struct Census {
    using Sightings = std::array<Sighting, 256>; // by view
    // A slot without an object stays inactive at the default place, so look at isActive before the
    // rest. Cars and people have tables of their own, and an ID of 256 or more makes at() throw.
    Sightings cars, people;
    // roomCars counts inactive cars too; localCars counts the active ones alone.
    int roomCars = 0, localCars = 0, localPeople = 0;
    double lostTime = 0;    // seconds; it is at its least while a busy machine does not hold this game back
    double lightsClock = 0; // seconds ahead of the machine's
    Vector3 player;
};

// The flag is taken by itself: counting isDriven includes controlled cars that are inactive, so a
// game that drives all of them has 25 however many are on the road.
int Count(const Census::Sightings& all, bool Sighting::*flag = &Sighting::isActive) {
    return int(std::ranges::count_if(all, flag));
}

char SignalOf(const TrafficCarBehaviour& car) {
    // A crash outranks a turn, so a wreck that was about to turn left gives H and not L.
    if (car.Crashed) return 'H';
    return car.dir == Direction::Left ? 'L' : car.dir == Direction::Right ? 'R' : ' ';
}

Census TakeCensus() {
    Census seen;
    for (const Handle<TrafficCarBehaviour>& car : scenes.FindAll<TrafficCarBehaviour>(true)) {
        auto shared = car->Get<MultiplayerTrafficCarController>();
        // A car without the room's controller belongs to this game alone.
        seen.localCars += !shared && car->Object().IsActive();
        if (!shared) continue;
        ++seen.roomCars;
        // The values go by position and must follow the order of Sighting's fields.
        seen.cars.at(shared->view->viewID()) = {
            car->Object().IsActive(),
            shared->IsMineAlready(),
            false,
            shared->myRigidbody->Position(),
            shared->myRigidbody->Velocity().WithY(0).Length(),
            car->Get<TrafficCarPaint>()->body->SharedMaterial()->Has(PropertyId::Of("_Color"))
                ? car->Get<TrafficCarPaint>()->body->SharedMaterial()->Color()
                : Color(),
            SignalOf(*car)};
    }
    // Inactive people are not asked for here, so those found are entered as active.
    for (const Handle<MultiplayerNavMeshAgent>& person : scenes.FindAll<MultiplayerNavMeshAgent>())
        seen.people.at(person->ID()) = {true, false, person->IsStopped(), person->Position(), person->Speed(),
                                        {}};
    // In the garage there is no GameplayState; the figure then stays 0.
    if (GameplayState::Instance())
        seen.localPeople = int(GameplayState::Instance()->LocalNavMeshManager->activeAgents.size());
    // Both games run on one machine and so share this steady clock. Taking it off makes two
    // censuses comparable although they were taken at different moments.
    seen.lightsClock =
        TrafficCrossing::Crossings().front()->ElapsedTimeWithOffset() -
        std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    // Room time runs on while a held-up game's own time falls behind, so the difference grows with
    // the delay. Its size alone says little; compare it with the least seen.
    seen.lostTime = Networking::timestamp() - GameTime();
    if (PlayersCar::Vehicle()) seen.player = PlayersCar::Vehicle()->Transform().Position();
    return seen;
}

Census CensusOf(SecondPlayer& other) {
    return other.Do([](Guest&) { return TakeCensus(); });
}

// Counts how often something held.
struct Share {
    int held = 0, all = 0;
    void Note(bool holds) { held += holds, ++all; }
    // With nothing noted this is 0 and not a division by zero; 49 held of 50 give 0.98.
    double Value() const { return double(held) / std::max(all, 1); }
};

void Tell(const char* what, double figure) {
    std::printf("%s: %.3f\n", what, figure);
}

void StandAt(std::string_view spot, const Vector3& offset = {}) {
    // The offset is in the mark's own axes, so players at one spot keep their places beside each
    // other however it is turned.
    const Transform& mark = Places::Find(spot)->Transform();
    PlayersCar::Vehicle()->PlaceAt(mark.ToWorld(offset), mark.Rotation());
}

// Tests get the lowest tier, which drives only 12 of the cars.
void PressPlay(Player& who, bool isSharedMode) {
    who.WaitFor("UIStartScreen");
    // These settings belong between the start screen and Play, and must be alike in all the games
    // of a room. The config is handed out as const, hence the cast. Its flag is the reverse of
    // shared mode.
    Performance::PerformanceModule::Current().currentTier->maxTrafficCars = 25;
    const_cast<MultiplayerConfigNode&>(MultiplayerModule::Config()).onlyMasterControlTraffic = !isSharedMode;
    who.Press("Play");
}

void WaitForTown(Player& who) {
    who.WaitUntil("the room's town", [] {
        // The car alone is not enough: until the first list of people has arrived, a census would
        // find too few.
        return PlayersCar::Vehicle() && MultiplayerNavMeshManager::Instance() &&
               MultiplayerNavMeshManager::Instance()->InitialSyncReceived();
    });
}

class SharedTownTest : public RoomTest {
protected:
    void Open() {
        Begin();
        StartServer();
        // The server is a process in real time, so the game must not run faster than the clock.
        player.KeepToWallClock();
    }
    void Join(std::string_view spot) {
        PressPlay(player, isSharedMode);
        WaitForLevel();
        WaitForTown(player);
        StandAt(spot);
    }
    SecondPlayer& Invite(std::string_view spot, Vector3 offset = {}) {
        // A deque keeps references to its elements valid when more are added at the end, so tests
        // may hold several guests at once.
        SecondPlayer& other = guests.emplace_back(player, Address());
        other.Do(
            [offset, isShared = isSharedMode](Guest& he) {
                he.Begin();
                PressPlay(he.player, isShared);
                he.WaitForLevel();
                WaitForTown(he.player);
                StandAt(he.text, offset);
            },
            spot);
        return other;
    }

    // He stands some 55 m before a car that we drive, which stops behind him, also if he looks at the map
    // meanwhile. Answers that car.
    RoomCars::TrafficCar BlockACar(SecondPlayer& other, bool looksAtMap = false) {
        RoomCars::TrafficCar chosen;
        Ref<TrafficPointData> ahead;
        player.WaitUntil("a car on a long lane", [&] {
            for (const RoomCars::TrafficCar& car : RoomCars::TrafficCars()) {
                const TrafficCarBehaviour& driving = *car->behavior;
                // A car that is already slow or has something ahead would stop for another reason
                // than our guest.
                if (!driving.Initialized || driving.CurrentVelocity() < 5 || driving.ObstacleRigidbody())
                    continue;
                Handle<TrafficLineGroup> lane = driving.routeWrapper->GetCurrentGroup();
                // The spot is eight points beyond the car's next one, on the same lane, with at
                // least four more points after it. With next point 10 the spot is 18, and the lane
                // needs 23 points or more.
                std::size_t index = std::size_t(driving.Route[0]->pointId) + 8;
                if (driving.Route[0]->groupId != lane->GroupId || index + 4 >= lane->points.size()) continue;
                // With another car on the lane, that one might come to stand before him instead.
                if (lane->ObjectsOnGroup > 1) continue;
                chosen = car;
                ahead = lane->points[index];
            }
            return bool(chosen);
        });
        // Place and angles are copied out, since the lane point is an object of our game and not
        // of his.
        other.Do([place = ahead->Position(), angles = ahead->cachedGlobalRotation, looksAtMap](Guest& he) {
            he.Car()->PlaceAt(place, Quaternion::Euler(angles));
            if (looksAtMap) he.player.Tap("Map");
        });
        player.WaitUntil(
            "that it stands before him",
            [&] {
                // Standing still is not enough, as the car may halt elsewhere; it must also be
                // within 20 m of him.
                return chosen->behavior->CurrentVelocity() < 0.2f &&
                       Distance(chosen->behavior->Position(), ahead->Position()) < 20;
            },
            30);
        // The accepted gap is 6 to 20 m.
        EXPECT_NEAR(Distance(chosen->behavior->Position(), ahead->Position()), 13, 7);
        EXPECT_FALSE(chosen->behavior->Crashed);
        return chosen;
    }

    // He backs into it at 30 km/h, and leaves.
    void Ram(SecondPlayer& other, const RoomCars::TrafficCar& car) {
        const int id = car->view->viewID();
        const Vector3 stood = car->behavior->Position();
        other.Begin([stood](Guest& he) {
            RigidBody& body = *he.Car()->Body();
            // He aims at the place where the car stood and renews his speed at each step; 8.4 m/s
            // is 30.24 km/h. The loop ends within 4.6 m of that place.
            while (Distance(body.Position(), stood) > 4.6f) {
                body.SetVelocity((stood - body.Position()).Normalized() * 8.4f);
                he.player.Step();
            }
            he.player.Wait(2);
        });
        other.Finish();
        Tell("pushed, m", Distance(car->behavior->Position(), stood));
        EXPECT_TRUE(car->behavior->Crashed);
        EXPECT_GT(Distance(car->behavior->Position(), stood), 0.3f);
        // The push must show in his game as well as in ours, which drives the car.
        EXPECT_GT(Distance(CensusOf(other).cars[id].place, stood), 0.3f);
        // He makes way here, as the car would stay blocked otherwise.
        const Vector3 roadside = car->Transform().ToWorld({8, 0.3f, 5});
        other.Do([roadside](Guest& he) { he.Car()->PlaceAt(roadside, {}); });
        player.WaitUntil(
            "that it drives on",
            [&] { return !car->behavior->Crashed && car->behavior->CurrentVelocity() > 4; }, 20);
    }

    // The two games are compared once a second. A busy machine gets two more minutes to let them keep up.
    void ExpectTheSameTown(SecondPlayer& other, int seconds) {
        Share sameCars, carsNear, standingNear, samePaint, sameSignals, peopleNear;
        Census before = TakeCensus();
        double ourLeast = before.lostTime, hisLeast = CensusOf(other).lostTime;
        int compared = 0;
        double lights = 0;
        // After the given time the loop goes on while fewer than ten seconds were usable: with 20
        // asked and 6 usable it runs until the tenth, or for 140 seconds at the most.
        for (int second = 0; second < seconds || (compared < 10 && second < seconds + 120); ++second) {
            player.Wait(1);
            const Census his = CensusOf(other), ours = TakeCensus();
            ourLeast = std::min(ourLeast, ours.lostTime);
            hisLeast = std::min(hisLeast, his.lostTime);
            // Each game is measured against its own least delay so far. If either is 0.1 s or more
            // above that, places would differ for this reason alone, and the second is not
            // compared.
            const bool areOnTime = std::max(ours.lostTime - ourLeast, his.lostTime - hisLeast) < 0.1;
            compared += areOnTime;
            for (std::size_t id = 0; id < ours.cars.size() && areOnTime; ++id) {
                const Sighting &car = ours.cars[id], &twin = his.cars[id], &was = before.cars[id];
                const Sighting &person = ours.people[id], &copy = his.people[id];
                // Speed has to be exactly equal, the place just within 2 m.
                if (person.isActive)
                    peopleNear.Note(copy.isActive && Distance(person.place, copy.place) < 2 &&
                                    person.speed == copy.speed);
                if (!car.isActive || !was.isActive || Distance(car.place, was.place) > 30)
                    continue; // just placed
                sameCars.Note(twin.isActive);
                samePaint.Note(car.paint == twin.paint);
                if (car.signal != ' ' && car.signal == was.signal) // else he may not have heard of it yet
                    sameSignals.Note(car.signal == twin.signal);
                carsNear.Note(Distance(car.place, twin.place) < 8);
                // A car that moved less than 5 cm since the last census counts as standing. Delay
                // cannot excuse a gap there, so the limit drops from 8 m to 0.3 m.
                if (Distance(car.place, was.place) < 0.05f)
                    standingNear.Note(Distance(car.place, twin.place) < 0.3f);
            }
            lights = std::max(lights, std::abs(ours.lightsClock - his.lightsClock));
            // In the shared town neither game may have active cars or people of its own. A failed
            // ASSERT leaves this function, while the calling test goes on.
            ASSERT_EQ(ours.localCars + ours.localPeople + his.localCars + his.localPeople, 0);
            before = ours;
        }
        Tell("seconds compared", compared);
        Tell("cars on the road", double(sameCars.all) / compared);
        Tell("cars within 8 m", carsNear.Value());
        Tell("standing within 0.3 m", standingNear.Value());
        Tell("signals seen", sameSignals.Value());
        Tell("people within 2 m", peopleNear.Value());
        Tell("lights apart, s", lights);
        // These two also catch an empty run: with nothing compared both sides are 0, and 0 > 0
        // fails.
        EXPECT_GT(sameCars.all, 15 * compared);
        EXPECT_GT(peopleNear.all, 70 * compared);
        // Compared as counts, so 100 observations allow two misses.
        for (const Share* share : {&sameCars, &carsNear, &standingNear, &samePaint, &sameSignals})
            EXPECT_GE(share->held, share->all * 0.98) << share->held << " of " << share->all;
        EXPECT_GT(peopleNear.Value(), 0.9);
        EXPECT_LT(lights, 0.1);
    }

    // False lets the master drive all the traffic. Set it before Join or Invite, which pass it on.
    bool isSharedMode = false;
    std::deque<SecondPlayer> guests;
};

using LongWaitSharedTownTest = SharedTownTest;
using SharedTownLineTest = OnEachLine<SharedTownTest>;
// Bool runs each of these tests twice, once with false and once with true, so they must cope with
// a relay that is null.
INSTANTIATE_TEST_SUITE_P(LongWait, SharedTownLineTest, testing::Bool(), LineName);

TEST_P(SharedTownLineTest, TwoPlayersSeeTheSameTown) {
    Open();
    Join("TownSquare.pigeons");
    ExpectTheSameTown(Invite("TownSquare.pigeons", {4, 0, 0}), 300);
}

TEST_P(SharedTownLineTest, AFarPlayerHasTrafficThatStopsForHimAndCanBeRammed) {
    Open();
    Join("Home.bay2");
    SecondPlayer& other = Invite("Docks.yard");
    // He looks at all that comes within 250 m; a test draws no pictures.
    constexpr int seconds = 60;
    float aroundUs = 0, aroundHim = 0;
    Census before = CensusOf(other);
    // The first thirty seconds let the town adapt to his reports; they are sent, but nothing is
    // checked or summed yet.
    for (int second = -30; second < seconds; ++second) {
        player.Wait(1);
        const Census his = CensusOf(other), ours = TakeCensus();
        std::array<bool, 256> sees = {};
        for (std::size_t id = 0; id < his.cars.size(); ++id) {
            const Sighting &car = ours.cars[id], &twin = his.cars[id], &was = before.cars[id];
            sees[id] = twin.isActive && twin.place.y > -5 && Distance(twin.place, his.player) < 250;
            // 220 m is less than the 250 m he reports, so a car has 30 m to go before it may leave
            // his sight. One that is 60 m or more from its last place was taken elsewhere and
            // counts as vanished.
            if (second >= 0 && was.isActive && was.place.y > -5 && Distance(was.place, his.player) < 220) {
                EXPECT_TRUE(twin.isActive && Distance(twin.place, was.place) < 60) << id << " has vanished";
            }
            if (!car.isActive || second < 0) continue;
            EXPECT_GT(car.place.y, -5);
            aroundUs += Distance(car.place, ours.player) < 150;
            aroundHim += Distance(car.place, his.player) < 150;
        }
        // He sends the IDs he sees by hand, in place of what drawing would have reported.
        other.Do([sees](Guest&) {
            Networking::Value::Table report;
            for (int id = 0; id < std::ssize(sees); ++id) {
                if (sees[id]) report.emplace_back(id, true);
            }
            RoomMessages::RaiseEvent(20, report, online::Target::All());
        });
        before = his;
    }
    Tell("cars around the master", aroundUs / seconds);
    Tell("cars around the guest", aroundHim / seconds);
    EXPECT_GE(std::min(aroundUs, aroundHim) / seconds, 2);
    // The block is set up first, as it is the argument of Ram.
    Ram(other, BlockACar(other));
}

TEST_P(SharedTownLineTest, TheTownGoesOnUnderTheNextMaster) {
    Open();
    // The order of arrival sets the succession: first is the master, second follows him, and we
    // come last.
    SecondPlayer& first = Invite("TownSquare.pigeons");
    SecondPlayer& second = Invite("TownSquare.pigeons", {4, 0, 0});
    Join("TownSquare.pigeons");
    StandAt("TownSquare.pigeons", {8, 0, 0});
    player.Wait(5);

    // No goodbye is sent, so the others learn of it by his silence.
    first.Kill();
    double left = Clock::RealTime();
    player.WaitUntil("the take-over",
                     [&] { return Count(CensusOf(second).cars, &Sighting::isDriven) == 25; });
    Tell("take-over after a kill, s", Clock::RealTime() - left);
    EXPECT_LT(Clock::RealTime() - left, 25); // 10 of silence, and a busy machine
    player.Wait(10);

    // One that is well into its turn, and so near that no master takes it to another street.
    constexpr float near = 180; // metres
    RoomCars::TrafficCar turning;
    player.WaitUntil(
        "a car in a crossroad",
        [&] {
            for (const RoomCars::TrafficCar& car : RoomCars::TrafficCars()) {
                const TrafficCarBehaviour& copy = *car->behavior;
                // With streets along the axes, the remainder shows how far the car is turned
                // between two of them: heading 140 gives 50, which is within the limits.
                float askew = std::fmod(car->Transform().Angles().y, 90.0f);
                if (car->IsActive() && copy.dir == Direction::Left && askew > 35 && askew < 65 &&
                    CarDistanceTo(copy.Position()) < near && RouteFinder::CrossroadAt(copy.Position()))
                    turning = car;
            }
            return bool(turning);
        },
        300);
    const Handle<TrafficCrossing> crossing = RouteFinder::CrossroadAt(turning->behavior->Position());
    // About halfway through a left turn, 45 degrees more to the left is the way out: at heading 50
    // this looks to 5, close to the final 0.
    const CrossroadSide exit =
        crossing->GetSide(Quaternion::Euler(0, -45, 0) * turning->Transform().Forward());
    if (relay) relay->losesNothing = true; // a goodbye that is lost is the same as a kill
    // Begin does not wait for him to finish, so our own steps are measured from his goodbye on.
    second.Begin([](Guest&) { Networking::Disconnect("the game has quit", true); });
    left = Clock::RealTime();
    std::optional<double> takenOver;
    float longestStride = 0;
    for (Census before = TakeCensus(); Clock::RealTime() - left < 3;) {
        player.Step();
        const Census now = TakeCensus();
        if (!takenOver && Count(now.cars, &Sighting::isDriven) == 25) takenOver = Clock::RealTime() - left;
        for (std::size_t id = 0; id < now.cars.size(); ++id) {
            // Cars that are far off or below -5 may be placed anew, so just those on the road near
            // us are measured.
            if (now.cars[id].isDriven && now.cars[id].isActive && before.cars[id].isActive &&
                Distance(before.cars[id].place, now.player) < near && before.cars[id].place.y > -5)
                longestStride = std::max(longestStride, Distance(now.cars[id].place, before.cars[id].place));
        }
        before = now;
    }
    second.Kill();
    if (relay) relay->losesNothing = false;
    // 99 stands for no take-over at all and fails the limit.
    Tell("take-over after a goodbye, s", takenOver.value_or(99));
    EXPECT_LT(takenOver.value_or(99), 1);
    std::set<int> kinds;
    for (const auto& car : RoomCars::TrafficCars()) kinds.insert(car->behavior->variant);
    EXPECT_GT(kinds.size(), 4) << "each car counts for its own kind";
    EXPECT_LT(longestStride, 1);
    player.WaitUntil(
        "its exit", [&] { return !RouteFinder::CrossroadAt(turning->behavior->Position()); }, 20);
    // The place relative to the centre gives the side by which it left.
    EXPECT_EQ(crossing->GetSide(turning->behavior->Position() - crossing->Transform().Position()), exit);
    EXPECT_FALSE(turning->behavior->Crashed);

    player.Wait(60);
    int newPeople = 0, crashed = 0;
    Share moving;
    Census before = TakeCensus();
    // People go in at a few doors only, and then a new one appears.
    for (int i = 0; i < 60 || (newPeople == 0 && i < 300); ++i) {
        player.Wait(1);
        const Census now = TakeCensus();
        for (std::size_t id = 0; id < now.people.size(); ++id) {
            // A leap of more than 10 m in a second means that the ID now belongs to a new person.
            newPeople +=
                now.people[id].isActive && Distance(now.people[id].place, before.people[id].place) > 10;
            if (now.cars[id].isActive) moving.Note(now.cars[id].speed > 1);
        }
        before = now;
    }
    for (const auto& car : RoomCars::TrafficCars()) crashed += car->behavior->Crashed;
    Tell("share of cars that move", moving.Value());
    EXPECT_GE(Count(before.cars) - crashed, 20);
    EXPECT_GT(moving.Value(), 0.5);
    EXPECT_GE(Count(before.people), 78);
    EXPECT_GT(newPeople, 0);
}

TEST_P(SharedTownLineTest, WhoComesAfterTwentyMinutesGetsTheTownAsItIs) {
    Open();
    Join("TownSquare.pigeons");
    // Moves the room's start back by 1,200,000 ms, which is 20 minutes, so the room is old without
    // the wait.
    Networking::SetRoomProperty(Networking::StartGameTimeKey,
                                Networking::connection()->gameTime().startGameTime() - 1'200'000);
    player.Wait(15);
    ASSERT_GT(Networking::timestamp(), 1200);
    // The guest learns of this crash from the answer alone, and of these waits from the list.
    Handle<TrafficCarBehaviour> wreck;
    Subscription joined = Networking::PlayerConnectedEvent.Add([&](const RoomPlayer&) {
        auto awayFromUs = [](const auto& car) {
            // Inactive cars are put 1e9 away, so the nearest active one is hit, if there is one.
            return car->IsActive() ? CarDistanceTo(car->behavior->Position()) : 1e9f;
        };
        wreck = (*std::ranges::min_element(RoomCars::TrafficCars(), {}, awayFromUs))->behavior;
        wreck->timeAfterBack = 120;
        wreck->Hit();
        for (const auto& person : scenes.FindAll<MultiplayerNavMeshAgent>()) {
            if (!person->IsWaiting()) person->Wait(40);
        }
    });
    SecondPlayer& other = Invite("TownSquare.pigeons", {4, 0, 0});
    player.Wait(1);
    const Census his = CensusOf(other), ours = TakeCensus();
    int differences = 0;
    for (std::size_t id = 0; id < ours.cars.size(); ++id)
        differences += (ours.cars[id].isActive != his.cars[id].isActive) +
                       (ours.people[id].isActive != his.people[id].isActive);
    Tell("differences", differences);
    EXPECT_LE(differences, 2); // some may be coming or going just now
    EXPECT_EQ(his.roomCars, 25);
    EXPECT_TRUE(wreck->Crashed);
    EXPECT_EQ(his.cars[wreck->Get<MultiplayerTrafficCarController>()->view->viewID()].signal, 'H');

    Handle<MultiplayerNavMeshAgent> waiter; // some reach a kerb after all, and go earlier
    for (const auto& person : scenes.FindAll<MultiplayerNavMeshAgent>()) {
        // More than two seconds must remain, or he may be walking before the guest is asked, and
        // the moment of his first step is missed.
        if (person->TimeToMove() > Networking::timestamp() + 2) waiter = person;
    }
    ASSERT_TRUE(waiter);
    double walked = other.Do([id = waiter->ID()](Guest& he) {
        he.player.WaitUntil(
            "his steps", [&] { return !MultiplayerNavMeshManager::Instance()->GetAgent(id)->IsStopped(); });
        // Answered in room time, which both games share, so it can be set against our TimeToMove.
        return Networking::timestamp();
    });
    // It moves by half a second when a car comes, and again before late news of that has reached him.
    EXPECT_NEAR(walked, waiter->TimeToMove(), 1.1);
    ExpectTheSameTown(other, 20);
}

TEST_F(LongWaitSharedTownTest, TheMasterDrivesTheTownFromHisMissionAndHisGarage) {
    Open();
    Join("Home.bay2");
    SecondPlayer& other = Invite("TownSquare.pigeons");
    // Judged from the guest's side alone, as the master may have left the town. Thirty seconds
    // need more than 450 sightings of cars, a share above 0.3 of them moving, and more than 1500
    // of people who have moved.
    auto expectLife = [&](const char* where, int seconds) {
        Share cars, people;
        Census before = CensusOf(other);
        for (int second = 0; second < seconds; ++second) {
            player.Wait(1);
            const Census now = CensusOf(other);
            for (std::size_t id = 0; id < now.cars.size(); ++id) {
                if (now.cars[id].isActive) cars.Note(now.cars[id].speed > 1);
                if (now.people[id].isActive)
                    people.Note(Distance(now.people[id].place, before.people[id].place) > 0.3f);
            }
            before = now;
        }
        Tell(where, cars.Value());
        EXPECT_GT(cars.all, 15 * seconds) << where;
        EXPECT_GT(cars.Value(), 0.3) << where;
        EXPECT_GT(people.held, 50 * seconds) << where;
    };
    Ref<LotmarkMission> mission = AddLevel("first", "TownSquare.pigeons");
    mission->localTrafficEnabled = mission->localPedestriansEnabled = mission->timeRewindEnabled = true;
    Play("first");
    expectLife("in a mission", 30);
    EXPECT_GT(TakeCensus().localCars, 0);
    // The room's cars stay in his game beside the mission's own, because he still drives them;
    // they must be ghosts, silent and unseen.
    for (const auto& car : RoomCars::TrafficCars()) {
        EXPECT_EQ(car->Object().Layer(), Layers::Find("TrafficCarGhost"));
        EXPECT_FALSE(car->behavior->engineAudio.IsVisible || car->Get<TrafficCarPaint>()->body->IsEnabled());
        EXPECT_FALSE(car->GetBelow<BlobShadow>(true)->IsEnabled());
    }
    for (const auto& person : scenes.FindAll<MultiplayerNavMeshAgent>()) EXPECT_FALSE(person->IsShown());
    Ram(other, BlockACar(other));
    other.Do([](Guest&) { StandAt("TownSquare.pigeons"); });
    GameplayCommands::StartTimeRewind();
    expectLife("in a rewind", 10);
    Loader().RestartLevelNew();
    expectLife("in a restart", 10);
    Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
    expectLife("on the way to the garage", 40);
    ASSERT_FALSE(GameplayState::Instance());
    expectLife("in the garage", 20);
    Play("level00");
    player.Wait(30); // in a test no time passes during a load, so our people have fallen behind
    ExpectTheSameTown(other, 10);
}

TEST_F(LongWaitSharedTownTest, InSharedModeThePlayersOwnTheCarsEvenly) {
    isSharedMode = true;
    Open();
    Join("Home.bay2");
    SecondPlayer& second = Invite("Docks.yard");
    SecondPlayer& third = Invite("TownSquare.pigeons");
    Share onlyOne;
    std::array<int, 3> owned = {};
    for (int i = 0; i < 180; ++i) {
        player.Wait(1);
        if (i == 30) StandAt("SchoolYard.yard");
        // The three are asked one after the other, so a car that changes hands in between may seem
        // to have no owner or two. The limit of 0.99 leaves room for that.
        const std::array all = {CensusOf(second), CensusOf(third), TakeCensus()};
        for (std::size_t k = 0; k < all.size(); ++k) owned[k] = Count(all[k].cars, &Sighting::isDriven);
        for (const auto& car : RoomCars::TrafficCars())
            onlyOne.Note(std::ranges::count_if(all, [&](const Census& seen) {
                             return seen.cars[car->view->viewID()].isDriven;
                         }) == 1);
    }
    std::printf("owned: %d %d %d\n", owned[0], owned[1], owned[2]);
    // Three cannot split 25 cars evenly: 8, 8 and 9 passes, and so does 7, 9 and 9.
    EXPECT_LE(std::ranges::max(owned) - std::ranges::min(owned), 2);
    EXPECT_GT(onlyOne.Value(), 0.99);

    // Both at the word of one who does not control it.
    auto his = *std::ranges::find_if(RoomCars::TrafficCars(), [](const auto& car) {
        return car->IsActive() && !car->IsMineAlready() && !car->CanDisableCar();
    });
    his->ToggleOwnership();
    player.WaitUntil(
        "the car", [&] { return his->IsMineAlready(); }, 3);
    const Vector3 place = his->behavior->Position();
    second.Do([id = his->view->viewID()](Guest& he) {
        // He gets a moment to learn that the car is now ours; his call then comes from one without
        // control.
        he.player.Wait(0.3);
        RoomCars::GetTrafficCarById(id)->RespawnCar();
    });
    player.Wait(1);
    EXPECT_GT(Distance(his->behavior->Position(), place), 25);
}

TEST_F(LongWaitSharedTownTest, WithoutTheServerTheTownIsTheGamesOwnAgain) {
    Open();
    Join("Home.bay2");
    player.Wait(2);
    // A killed server sends no word, so the loss shows by a timeout.
    server->End(SIGKILL);
    Expect("DisconnectByClientTimeout");
    WaitForRoom(player, true);
    player.Wait(3);
    const Census offline = TakeCensus();
    EXPECT_EQ(offline.roomCars + Count(offline.people), 0);
    EXPECT_GT(std::min(offline.localCars, offline.localPeople), 3);
    // The lights must go back to the game's own time.
    EXPECT_FALSE(TrafficCrossing::roomClock);

    StartServer();
    for (int visit = 0; visit < 2; ++visit) { // the second time his seat and the room were kept
        MultiplayerModule::PrepareReconnecting();
        player.Wait(3);
        WaitForRoom(player);
        player.Wait(3);
        const Census back = TakeCensus();
        EXPECT_EQ(back.roomCars, 25);
        EXPECT_EQ(back.localCars + back.localPeople, 0);
        // The same total after both visits shows that coming back leaves no doubles and no gaps.
        EXPECT_EQ(Networking::Client()->Current()->owners.size(), 25u + 80 + 1);
    }
}

TEST_F(LongWaitSharedTownTest, ForgedMessagesChangeNothing) {
    using Type = MultiplayerMessageType;
    constexpr static auto others = Networking::NetworkTargets::Others;
    Open();
    Join("TownSquare.pigeons");
    SecondPlayer& other = Invite("TownSquare.pigeons", {4, 0, 0});
    SecondPlayer& hostile = Invite("TownSquare.pigeons", {8, 0, 0});
    // He is not the master, so what he says of cars and people must have no effect on the others,
    // even where the records are well formed.
    hostile.Do([](Guest&) {
        for (const auto& car : RoomCars::TrafficCars()) {
            Networking::SendMessage(others, Type::NetworkingViewActive, car->view->viewID(), false);
            car->ToggleOwnership();
        }
        for (const auto& person : scenes.FindAll<MultiplayerNavMeshAgent>()) {
            const AgentSyncData elsewhere{person->ID(), true, 0, 1, false, 0, {}, {}};
            Networking::SendMessage(others, Type::AgentInitialSync,
                                    AgentSyncDataSerializer::SerializeList({&elsewhere, 1}), 0.0f);
            Networking::SendMessage(others, Type::AgentSpawn, AgentSyncDataSerializer::Serialize(elsewhere),
                                    0.0f);
            Networking::SendMessage(others, Type::AgentTargetChanged,
                                    AgentSyncDataSerializer::Serialize(elsewhere));
            Networking::SendMessage(others, Type::AgentWaitToTime, person->ID(), 1e6f);
        }
    });
    // From here on the master himself speaks, so it is the content that must be refused: a count
    // without records, and targets that do not exist.
    Networking::SendMessage(others, Type::AgentInitialSync, Bytes{0, 0, 0, 0x80}, 0.0f);
    for (const auto& person : scenes.FindAll<MultiplayerNavMeshAgent>()) {
        const Bytes nowhere =
            AgentSyncDataSerializer::Serialize({person->ID(), true, 30'000, -7, false, 0, {}, {}});
        Networking::SendMessage(others, Type::AgentSpawn, nowhere, 0.0f);
        Networking::SendMessage(others, Type::AgentTargetChanged, nowhere);
    }
    ExpectTheSameTown(other, 10);
    EXPECT_EQ(Count(TakeCensus().cars, &Sighting::isDriven), 25);
}

TEST_F(LongWaitSharedTownTest, NobodyIsRammedWhenHeClosesAWindow) {
    Open();
    Join("Home.bay2");
    SecondPlayer& other = Invite("Docks.yard");
    for (int stop = 0; stop < 3; ++stop) {
        BlockACar(other, true);
        const float thrown = other.Do([](Guest& he) {
            const Vector3 place = he.Car()->Transform().Position();
            // The second tap closes the map; in the four seconds after it the waiting car must not
            // push him away.
            he.player.Tap("Map");
            he.player.Wait(4);
            return he.CarDistanceTo(place);
        });
        EXPECT_LT(thrown, 0.5f);
    }
}

TEST_F(LongWaitSharedTownTest, APersonWhoIsHitVanishesForThatPlayerAlone) {
    Open();
    Join("Home.bay2");
    SecondPlayer& other = Invite("Docks.yard");
    int hits = 0;
    Subscription counting = RagdollNavMeshAgent::OnPlayerHit.Add([&] { ++hits; });
    auto people = scenes.FindAll<MultiplayerNavMeshAgent>();
    // Someone with more than 12 m to go keeps walking while the car closes the 5 m behind him.
    auto walker = *std::ranges::find_if(people, [](const auto& person) {
        return !person->IsWaiting() && Distance(person->Position(), person->Target()->Position()) > 12;
    });
    Car()->PlaceAt(walker->Transform().ToWorld({0, 0.1f, -5}), walker->Rotation());
    player.WaitUntil(
        "the hit",
        [&] {
            // Aimed anew at each step, since he walks on.
            Car()->Body()->SetVelocity((walker->Position() - Car()->Body()->Position()).Normalized() * 8);
            return hits > 0;
        },
        5);
    StandAt("Home.bay2");
    EXPECT_FALSE(walker->IsShown());
    EXPECT_TRUE(other.Do([id = walker->ID()](Guest&) {
        return MultiplayerNavMeshManager::Instance()->GetAgent(id)->IsShown();
    }));
    player.WaitUntil("his return", [&] { return walker->IsShown(); });
}

TEST_F(LongWaitSharedTownTest, APersonOnTheLanesFollowsTheMasters) {
    Open();
    Join("Home.bay2");
    SecondPlayer& other = Invite("Docks.yard");
    const Vector3 start = PlaceOf("TownSquare.pigeons");
    Handle<SceneObject> person = Networking::NetworkInstantiate("People/Room/LaneWalker", start, {}, true);
    auto copy = [&] {
        player.Wait(2);
        return other.Do([](Guest&) {
            // Asks for inactive ones too, as the copy is also read while it is switched off.
            Handle<PedestrianWatcher> watcher = scenes.FindAll<PedestrianWatcher>(true).at(0);
            EXPECT_FALSE(watcher->Get<PedestrianStateRecorder>());
            return Sighting{watcher->IsActive(), false, false, watcher->Transform().Position(), 0, {}};
        });
    };
    // Both are measured from the start, so the jump is 18 m.
    for (Vector3 way : {Vector3{2, 0, 0}, Vector3{20, 0, 0}}) { // he glides, then jumps
        person->Transform().SetPosition(start + way);
        EXPECT_LT(Distance(copy().place, start + way), 0.15f);
    }
    person->SetActive(false);
    EXPECT_FALSE(copy().isActive);
    person->SetActive(true);
    EXPECT_TRUE(copy().isActive);
}

// Processor time, so the waits for the wall clock do not count.
double MillisecondsPerFrame(Player& who) {
    constexpr int frames = 400;
    auto now = [] {
        timespec time;
        // This clock counts the calling thread alone, so work on other threads is not in the
        // figure.
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
    };
    const double start = now();
    who.Step(frames);
    return (now() - start) / frames;
}

TEST_F(LongWaitSharedTownTest, WhatTheTownCostsARoomOfEight) {
    // Set before Open, so that there is a relay whose bytes can be counted.
    hasBadLine = true;
    Open();
    Join("Home.bay2");
    for (int i = 1; i < 8; ++i) Invite(Format("Docks.start{0}", i));
    auto measure = [&] {
        player.Wait(3);
        // Both are measured at the same time. Finish gives back text, so the number travels as a
        // string.
        guests.front().Begin([](Guest& he) { return std::to_string(MillisecondsPerFrame(he.player)); });
        double master = MillisecondsPerFrame(player);
        return std::pair{master, std::stod(guests.front().Finish())};
    };
    const std::size_t served = relay->bytesServed;
    const double start = Clock::RealTime();
    const auto [master, guest] = measure();
    // Bytes divided by seven guests, the seconds and 1000: 2,100,000 bytes in 10 s give 30 KB/s.
    const double received = double(relay->bytesServed - served) / 7 / (Clock::RealTime() - start) / 1000;
    const std::clock_t searching = std::clock();
    for (int i = 0; i < 1000; ++i) MultiplayerTrafficManager::Instance()->GetSpawnPoint(nullptr);
    // Processor seconds for 1000 searches, turned into microseconds for one: 0.5 s gives 500.
    Tell("a search, µs", double(std::clock() - searching) * 1000 / CLOCKS_PER_SEC);

    for (const auto& [id, view] : Networking::viewsList()) {
        if (view->isScene()) Networking::Client()->Destroy(id);
    }
    // With the room's objects gone the same is measured again; the difference is the town's share.
    const auto [bareMaster, bareGuest] = measure();
    Tell("the rest of the master's frame, ms", bareMaster); // on a busy machine all of it costs more
    Tell("the master, ms a frame", master - bareMaster);
    Tell("a guest, ms a frame", guest - bareGuest);
    Tell("a guest receives at most, KB/s", received);
    EXPECT_LT(received, 30);
}

// Look at build/play/pictures/sharedtown.
TEST_F(LongWaitSharedTownTest, AJunctionFromTwoSeats) {
    Open();
    Join("TownSquare.pigeons");
    SecondPlayer& other = Invite("TownSquare.pigeons", {4, 0, 0});
    auto crossings = TrafficCrossing::Crossings();
    std::erase_if(crossings, [](const auto& crossing) { return crossing->allwaysGreen; });
    const Handle<TrafficCrossing> junction = std::ranges::min(
        crossings, {}, [](const auto& crossing) { return CarDistanceTo(crossing->Transform().Position()); });
    const Vector3 middle = junction->Transform().Position();
    Car()->PlaceAt(middle + Vector3{-11, 0.4f, -17}, Quaternion::Euler(0, 30, 0));
    other.Do([middle](Guest& he) {
        he.Car()->PlaceAt(middle + Vector3{-8, 0.4f, -20}, Quaternion::Euler(0, 20, 0));
    });
    // The first picture takes long.
    other.Begin([](Guest& he) { he.player.Picture("sharedtown/guest-day"); });
    player.Picture("sharedtown/master-day");
    other.Finish();
    for (auto [name, time] : {std::pair{"day", 0.2f}, {"night", 0.7f}}) {
        scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(time);
        // The hour is set in both games, so that their two pictures show the same light.
        other.Do([time](Guest&) { scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(time); });
        player.Wait(5);
        // Waits until at least two cars are within 24 m of a point 8 m beyond the middle, so that
        // the picture has traffic in it.
        player.WaitUntil(
            "cars",
            [&] {
                return std::ranges::count_if(TakeCensus().cars, [&](const Sighting& car) {
                           return car.isActive && Distance(car.place, middle + Vector3{0, 0, 8}) < 24;
                       }) >= 2;
            },
            180);
        other.Begin([](Guest& he) { he.player.Picture("sharedtown/guest-" + he.text); }, name);
        player.Picture(std::string("sharedtown/master-") + name);
        other.Finish();
    }
    // Here pictures are drawn, so at least one car must have noticed by itself that it is seen.
    EXPECT_TRUE(std::ranges::any_of(RoomCars::TrafficCars(), [](const auto& car) {
        return car->template Get<VisibilityReporter>()->IsVisible();
    }));
}

} // namespace
} // namespace Lotmark::Multiplayer
