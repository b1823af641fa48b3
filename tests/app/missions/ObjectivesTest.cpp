/*
 * Plays small written missions in the town and checks how their objectives count and how they end
 * the mission. A test enters the level with Enter(), begins with Run(), then changes what the
 * objectives look at, such as the clock, the car's place or the target's place. Game time has to
 * pass through the player's Wait or Step before the effect can be read from the mission's state,
 * its failCase or the counters of a goal. Whatever loads a level or a car after that goes through
 * Load(), which blocks until the level has reported itself loaded.
 */
#include "engine/physics/BoxCollider.h"
#include "framework/core/services/IUIService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/objectives/DistanceObjective.h"
#include "game/missions/objectives/FollowObjective.h"
#include "game/missions/objectives/HitObjective.h"
#include "game/missions/objectives/LotmarkTargetTimeObjective.h"
#include "game/missions/objectives/PrecisionParkingObjective.h"
#include "game/missions/objectives/TreasureHuntObjective.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/progression/crates/drops/DropObject.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/rewind/recorders/KordynStateRecorder.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/town/Places.h"
#include "tests/support/WrittenMissions.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark::Written {
namespace {

using namespace engine;
using Nembrio::Missions::MissionStatus;

// The mission "m1" is loaded in the town.
class ObjectivesTest : public PlayerTest {
protected:
    // The mission is listed after the application has loaded but before the game starts, and the
    // level is asked for once the start screen is up.
    void Enter(const Texts& objectives) {
        application.Load();
        ListBesideCareer({AMission("m1", {Goals(objectives)})});
        StartGame();
        player.WaitFor("UIStartScreen");
        Load([] { GameplayState::LoadLevel("m1"); });
    }
    void Load(const std::function<void()>& command) {
        bool isLoaded = false;
        // Subscribed before the command runs, so that even a load which finishes inside the
        // command sets the flag.
        Subscription loading = GameplayEvents::LevelLoaded.Add([&] { isLoaded = true; });
        command();
        player.WaitUntil("the level", [&] { return isLoaded; });
    }
    static void Run() {
        Get().StartTracking();
        Get().Start();
        GameplayState::Instance()->OnGameStarted();
    }
    static CompoundVehicle& Car() { return *PlayersCar::Vehicle(); }
    // The five steps give the game time to notice the new place, so callers can check counters
    // straight away.
    void PutCar(const Vector3& position) {
        Car().PlaceAt(position, {});
        player.Step(5);
    }
};

TEST_F(ObjectivesTest, TimeRunsOutOnceInEachRun) {
    Enter({New("Lotmark.LotmarkTargetTimeObjective", "'timeLimit': 90"),
           New("Lotmark.PrecisionParkingObjective")});
    EXPECT_FALSE(Moment::isOpenWorld);
    EXPECT_EQ(Goal<LotmarkTargetTimeObjective>().GetCompletionValue(), "1:30");
    int ends = 0;
    Subscription counting = LotmarkMission::MissionFinished.Add([&](LotmarkMission&) { ++ends; });
    for (int run = 1; run <= 2; ++run) {
        Run();
        // From 89 the wait of 0.9 seconds leads to about 89.9, still inside the limit of 90.
        SharedProperties::ElapsedTime()->SetValue(89);
        player.Wait(0.9);
        SharedProperties::ElapsedTime()->SetValue(90.004f); // a result would read 01:30.00
        // Nothing has stepped since the clock was set past the limit, so the mission still runs.
        // The time-out shows after the next wait.
        EXPECT_TRUE(Get().IsStarted());
        player.Wait(0.5);
        EXPECT_EQ(Get().failCase, "time_out");
        EXPECT_EQ(ends, run);
        EXPECT_TRUE(OrbitingFollowCamera::EndGameAnimation::IsAnyPlaying());
        // Both keys are pressed while the end animation plays and must have no effect: the car
        // stays visible and no window takes the focus.
        for (const char* key : {"Reset", "Pause"}) player.Tap(key);
        player.Wait(0.5);
        EXPECT_FALSE(ResetCarPosition::IsVehicleHidden() || Core::UI()->GetCurrentFocusedWindow());
        player.WaitFor("UIEndgameScreen");
        Load([&] { player.Press("Retry"); });
        EXPECT_TRUE(Get().IsStarted());
    }
    Run();
    // The win is forced by setting the flag and calling Update() by hand, so no parking is needed.
    Goal<PrecisionParkingObjective>().GetData().isParked = true;
    Goal<PrecisionParkingObjective>().Update();
    player.WaitFor("UIEndgameScreen");
    player.Wait(1.5);
    Load([&] { player.Press("Continue"); });
    EXPECT_TRUE(Get().IsCompleted() && !Get().IsAbandoned);
    EXPECT_EQ(Get().failCase, "no_fail");
    EXPECT_TRUE(Moment::isOpenWorld);

    Load([] { GameplayState::LoadLevel("m1"); });
    Run();
    SharedProperties::ElapsedTime()->SetValue(90);
    player.Wait(0.5);
    // This restart comes half a second after the time-out, without waiting for the end screen, and
    // the animation must not survive it.
    Load(GameplayCommands::RestartMission);
    EXPECT_FALSE(OrbitingFollowCamera::EndGameAnimation::IsAnyPlaying());
    Load(GameplayCommands::LoadLevel0);
    // Two time-outs in the loop, the win and the time-out before the restart make four. Neither
    // the restart nor the way back to level 0 may add another.
    EXPECT_EQ(ends, 4);
    EXPECT_TRUE(Get().CanBeStarted());
}

TEST_F(ObjectivesTest, HitsCountOnceForEachEntryWhateverTheCar) {
    // Four hits are asked for and at most three are made, so the mission is never completed during
    // the test.
    Enter({New("Lotmark.HitObjective", "'numberOfHits': 4, 'otherTag': 'Gate'")});
    Run();
    Vector3 outside = Places::Find("CarPark.start1")->Transform().Position();
    Handle<SceneObject> gate = scenes.Active()->Create("Gate");
    gate->SetTag("Gate");
    gate->Transform().SetPosition(Places::Find("Market.yard")->Transform().Position());
    Handle<BoxCollider> box = gate->Add<BoxCollider>();
    box->SetTrigger(true);
    box->SetSize({8, 8, 8});
    // The second spent outside gives the later rewind a past in which the car has not yet entered
    // the gate.
    PutCar(outside);
    player.Wait(1);
    PutCar(gate->Transform().Position());
    EXPECT_EQ(Goal<HitObjective>().GetData().hitsCounter, 1);
    player.Wait(0.5);
    // The entry lies at least 0.5 seconds back, so going back 0.3 leaves the car inside, and
    // staying there must not count as a new entry.
    GameplayCommands::InstantTimeRewind(0.3f);
    player.Wait(0.5);
    EXPECT_EQ(Goal<HitObjective>().GetData().hitsCounter, 1) << "it is still the same one";
    // The entry is now about a second back at most (0.5 + 0.5), so 1.2 seconds lead to the time
    // before it and the hit is taken back.
    GameplayCommands::InstantTimeRewind(1.2f);
    EXPECT_EQ(Goal<HitObjective>().GetData().hitsCounter, 0);
    player.Step(5);
    for (int pass = 1; pass <= 3; ++pass) {
        PutCar(gate->Transform().Position());
        PutCar(outside);
        EXPECT_EQ(Goal<HitObjective>().GetData().hitsCounter, pass);
        // The car is exchanged after each pass, to the van first and then to the bus, and the
        // count has to carry on regardless.
        GameplayState::Instance()->SetMissionCarType(pass == 1 ? "van" : "bus");
        Load([] { GameplayState::Instance()->levelLoader->ReloadVehicle(); });
    }
}

TEST_F(ObjectivesTest, DistanceCountsNeitherARewindNorTheJumpToTheStart) {
    Handle<KordynStateRecorder> recorder;
    // Subscribed before Enter(), so that the first car already gets a recorder. The handle is
    // renewed with each vehicle that loads.
    Subscription fitting =
        GameplayEvents::VehicleLoaded.Add([&] { recorder = Car().Object().GetOrAdd<KordynStateRecorder>(); });
    Enter({New("Lotmark.DistanceObjective", "'DistanceToComplete': 200")});
    recorder->SetEnabled(false); // it takes no samples of its own
    // Raises one sample per metre, without the end point: record(0, 100) gives 0 to 99. A falling
    // range is raised with isRecording off, as in a rewind.
    auto record = [&](int from, int to) {
        recorder->isRecording = to > from;
        for (int x = from; x != to; x += to > from ? 1 : -1)
            recorder->ObjectStateSet.Raise({.body = {{float(x), 0, 0}, {}, {}, {}}});
    };
    // The second run begins at 0 where the first ended at 154. Were that jump counted, the goal of
    // 200 would be reached before the last stretch.
    for (int run = 0; run < 2; ++run) {
        Run();
        record(0, 100);
        record(100, 50);
        // The driven metres are 99 from the first stretch and 96 from this one, about 195 of 200.
        // The way back of some 50 metres would have completed the mission already. The last
        // stretch brings the sum to about 203.
        record(50, 147);
        EXPECT_TRUE(Get().IsStarted());
        record(147, 155);
        EXPECT_TRUE(Get().IsCompleted());
    }
}

TEST_F(ObjectivesTest, EachTreasureLandsApartAndCountsOnce) {
    for (int start = 0; start < 3; ++start) Expect("Only 6 of 7");
    Enter({New("Lotmark.TreasureHuntObjective", ListOf("treasuresToFind", Texts(7, "'Missions/Treasure'")))});
    Run();
    Get().Fail();
    // A failed run has to clear its treasures away within two steps.
    player.Step(2);
    EXPECT_TRUE(scenes.FindAll<DropObject>().empty());

    Load(GameplayCommands::RestartMission);
    PutCar(Places::Find("CarPark")->Transform().Position());
    // The drops need time to come down before isDropped and their height are checked.
    player.Wait(4);
    std::vector<Handle<DropObject>> treasures = scenes.FindAll<DropObject>();
    // Seven are written in the mission but six find a place, and finding those six must be enough
    // to complete it.
    ASSERT_EQ(treasures.size(), 6);
    for (const Handle<DropObject>& treasure : treasures) {
        Vector3 place = treasure->Transform().Position();
        EXPECT_TRUE(treasure->isDropped && std::abs(place.y - Car().Transform().Position().y) < 1)
            << place.x << " " << place.y << " " << place.z;
    }
    // Nine metres off is far enough not to collect the treasure: the loop below still expects the
    // count to begin at 1.
    PutCar(treasures[0]->Transform().Position() + Vector3{1.5f, 0, -9});
    player.Wait(1);
    player.Picture("missions/treasure");
    for (int found = 1; const Handle<DropObject>& treasure : treasures) {
        Vector3 place = treasure->Transform().Position();
        // Onto the treasure, nine metres away and back onto it: the second visit must not count,
        // so the total rises by one per treasure.
        for (float off : {0, 9, 0}) PutCar(place + Vector3{0, 0, off});
        EXPECT_EQ(Goal<TreasureHuntObjective>().GetData().treasuresFound, found++);
    }
    EXPECT_TRUE(Get().IsCompleted());
}

TEST_F(ObjectivesTest, FollowingFailsByDistanceOrByTimeInTheWarningZones) {
    Enter({New("Lotmark.Missions.Police.FollowObjective"), New("Lotmark.PrecisionParkingObjective")});
    Handle<SceneObject> quarry = scenes.Active()->Create("Quarry");
    // The target is placed relative to the car, then game time passes with the distance held.
    auto stay = [&](float metres, double seconds) {
        quarry->Transform().SetPosition(Car().Transform().Position() + Vector3{metres, 0, 0});
        player.Wait(seconds);
    };
    auto follow = [&] {
        Run();
        // The same target is set twice, and the timings below must hold all the same.
        for (int i = 0; i < 2; ++i)
            Goal<Missions::Police::FollowObjective>().SetTargetAndTrackDistance(&quarry->Transform());
    };
    follow();
    stay(15, 8);
    stay(8, 3);
    // The rewind is undone again, and the mission must still be running afterwards.
    GameplayCommands::StartTimeRewind();
    player.Wait(6);
    ASSERT_TRUE(Moment::isRewinding && Get().IsStarted());
    BaseGameRecorder::Instance()->UndoRewind();
    stay(8, 3);
    // At 22 metres the mission survives 1.8 seconds and has failed by 2.2 (1.8 + 0.4). At 26
    // metres 0.04 seconds suffice, with a failCase of its own.
    stay(22, 1.8);
    EXPECT_TRUE(Get().IsStarted());
    stay(22, 0.4);
    EXPECT_EQ(Get().failCase, "following_too_far");
    follow();
    stay(26, 0.04);
    EXPECT_EQ(Get().failCase, "lost_followed_target");
}

} // namespace
} // namespace Lotmark::Written
