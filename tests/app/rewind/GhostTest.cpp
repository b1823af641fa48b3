/*
 * Checks which ghosts a race brings in, how they move with the clock and with rewinds, and how the
 * player's best run is saved as a new ghost. Four of the tests first replace the ghosts of
 * ring-race through UseAsset, because ghosts are made when Enter loads the mission. Made-up ghosts
 * run along x, so their x tells how long they have been playing. Saved runs come from WinAfter,
 * which jumps through the gates, and are read back with Saved.
 */
#include "game/rewind/ghosts/Ghost.h"
#include "engine/scene/Template.h"
#include "framework/core/services/IDataService.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/objectives/GhostRaceObjective.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"
#include "game/rewind/ghosts/GhostParts.h"
#include "game/rewind/ghosts/GhostUtils.h"
#include "tests/app/rewind/RaceTest.h"

namespace Lotmark {
namespace {

class GhostTest : public RaceTest {
protected:
    // High above the town, it goes 10 m along x in each second.
    static GhostData Straight(std::string id, std::string runOption, float seconds,
                              std::string car = "hatch") {
        // Two samples are enough, since poses between them are blended. With seconds = 9 they are
        // x = 0 at 0 s and x = 90 at 9 s, so a ghost found at x = 30 has played for 3 s.
        GhostData ghost;
        ghost.id = std::move(id);
        ghost.templateID = std::move(car);
        ghost.runOption = std::move(runOption);
        ghost.endTime = seconds;
        ghost.recordings = {{{{0, 0, 500, 0, 0, 0, 0, 1}, {seconds, 10 * seconds, 500, 0, 0, 0, 0, 1}}}};
        return ghost;
    }
    // In place of the delivered one of ring-race.
    MissionGhostData& UseAsset() {
        DriveOff();
        asset = resources.Load<MissionGhostData>("Ghosts/Data/ring-race");
        asset->ghosts.clear();
        return *asset;
    }
    // Gives the ghost's x, or -1 when no such ghost is in the race. Straight ghosts start at 0 and
    // go up, so a negative result can only mean absence.
    static float WayOf(std::string_view id) {
        for (const Handle<Ghost>& ghost : Ghost::ghosts) {
            if (ghost->ID() == id) return ghost->body->Position().x;
        }
        return -1;
    }
    // Waits first and then jumps through the gates in route order, four frames at each. The twelve
    // gates of ring-race take 48 frames, so a run asked for at 20 s ends at about 21 s.
    void WinAfter(float seconds) {
        player.WaitUntil(
            "the clock", [&] { return Recorder().ElapsedTime() >= seconds; }, 200);
        for (const Gate& gate : Gates()) {
            Vehicle().PlaceAt(gate->Transform().Position(), gate->Transform().Rotation());
            player.Step(4);
        }
        ASSERT_TRUE(Mission().IsCompleted());
        player.Wait(3);
    }
    // The first entry is the best run so far: a slower win leaves it as it is, a quicker one
    // replaces it.
    static const GhostData& Saved() { return GhostUtils::SavedGhosts("ring-race")->Value()->at(0); }

    Ref<MissionGhostData> asset;
};

TEST_F(GhostTest, StandingStillLosesTheRingRaceToTheSaloon) {
    Enter("ring-race");
    // Repeated restarts must not pile up ghosts or contestants: there are still two ghosts, and
    // three contestants with the player.
    for (int i = 0; i < 3; ++i) {
        Restart();
    }
    for (const Ref<Nembrio::Missions::ObjectiveBase>& objective : Mission().Objectives())
        if (auto race = As<GhostRaceObjective>(objective)) race->canFailMission = true; // as in a harder race
    ASSERT_TRUE(Ghost::ghosts.size() == 2 && MissionLeaderboard::Contestants().size() == 3);
    const Vector3 start = Position();
    player.WaitUntil(
        "the end", [] { return !Mission().IsStarted(); }, 300);
    EXPECT_EQ(Mission().failCase, "ghost_win_race");
    // Counted from 0, twelve gates give 10 here, the last but one. ssize is signed, so the
    // subtraction cannot wrap round.
    EXPECT_EQ(MissionLeaderboard::Contestants()[0]->LastPointIndex, std::ssize(Gates()) - 2);
    EXPECT_LT(Distance(Position(), start), 0.1f);
    player.Wait(1);
    EXPECT_TRUE(player.Sees("UIFailScreenGhostRaceObjective"));
}

TEST_F(GhostTest, ANewHatchWinsTheRingRace) {
    Enter("ring-race");
    driver.speed = 100;
    // The mission ends at the last gate, so the driver lets go of the wheel as soon as it is no
    // longer started.
    DriveThrough(GatePoses(), false, [] { return !Mission().IsStarted(); });
    EXPECT_LT(Recorder().ElapsedTime(), 160) << "no silver";
    EXPECT_TRUE(Mission().IsCompleted() && driver.Touched().empty());
}

TEST_F(GhostTest, EachStartsAsItsRunOptionSaysAndGoesBackWithARewind) {
    using namespace RunOptions;
    GhostData late = Straight("late", standard, 2);
    late.playDelay = 2;
    UseAsset().ghosts = {late,
                         Straight("lured", triggerActivated, 9),
                         Straight("once", timeActivated, 9),
                         Straight("fast", timeAttack, 40),
                         Straight("slow", timeAttack, 50),
                         Straight("a", takeRandom, 9),
                         Straight("b", takeRandom, 9),
                         Straight("odd", "other", 9)};
    // The zone is made before the mission is loaded, so it has to outlive the load. It waits at a
    // height of 900, where the car cannot touch it.
    Handle<SceneObject> zone = AddBox({0, 900, 0}, {5, 5, 5});
    zone->KeepForGood();
    zone->Get<BoxCollider>()->SetTrigger(true);
    zone->Add<GhostTrigger>()->ghostIDs = {"lured"};
    Enter("ring-race");
    // The five are late, lured, once, fast and one of a and b. Of the two timeAttack ghosts the
    // one of 40 s is in and the one of 50 s is not, and an unknown option such as "other" brings
    // none.
    EXPECT_TRUE(Ghost::ghosts.size() == 5 && WayOf("slow") < 0 && (WayOf("a") < 0) != (WayOf("b") < 0));

    player.Wait(6);
    EXPECT_TRUE(WayOf("late") == 20 && WayOf("lured") == 0);
    // The clock goes from 6 s back to 1 s and then runs to 3 s. Late has its delay of 2 s behind
    // it and has played 1 s, hence 10, while once has played 3 s, hence 30.
    GameplayCommands::InstantTimeRewind(5);
    player.Wait(2);
    EXPECT_NEAR(WayOf("late"), 10, 0.7f);
    EXPECT_NEAR(WayOf("once"), 30, 0.7f);
    EXPECT_EQ(WayOf("lured"), 0);
    // The rewind of 2 s goes back past the touch, and the zone is gone by then, so the lured ghost
    // must stand at 0 again. The second round shows that it can still be set off afterwards.
    for (int i = 0; i < 2; ++i) {
        zone->Transform().SetPosition(Position());
        player.Wait(1);
        EXPECT_NEAR(WayOf("lured"), 10, 0.7f);
        zone->Transform().SetPosition({0, 900, 0});
        GameplayCommands::InstantTimeRewind(2);
        player.Wait(3);
        EXPECT_EQ(WayOf("lured"), 0);
    }
}

TEST_F(GhostTest, OnlyASolidGhostPushesThePlayer) {
    UseAsset();
    Enter("ring-race");
    const Vector3 start = Position();
    GhostData ghost = Straight("rammer", RunOptions::standard, 4, "van");
    // From 10 m on one side to 10 m on the other in 4 s, the van reaches the player after about 2
    // s and ends well beyond him.
    ghost.recordings[0].recordArray[0].SetPose(start - Vector3::Right() * 10, {});
    ghost.recordings[0].recordArray[1].SetPose(start + Vector3::Right() * 10, {});
    for (bool isSolid : {false, true}) {
        ghost.collisionsEnabled = isSolid;
        asset->ghosts = {ghost};
        Enter("ring-race");
        player.Wait(4);
        EXPECT_EQ(Distance(Position(), start) > 5, isSolid); // and never passes through him
    }
}

TEST_F(GhostTest, TheBestRunComesBackWithoutWhatWasRewound) {
    UseAsset().recordingEnabled = true;
    Enter("ring-race", "truck");
    const Vector3 start = Position();
    player.Wait(2);
    player.Hold("Throttle", 5);
    // The clock stands near 7 s and goes back to about 1 s, when the truck had not moved yet. The
    // saved run must therefore show it at the start until the jumps begin at 20 s.
    GameplayCommands::InstantTimeRewind(6);
    WinAfter(20);
    for (const GhostRecord& sample : Saved().recordings[0].recordArray)
        ASSERT_TRUE(sample.frameTime > 19 || Distance(sample.Position(), start) < 0.5f) << sample.frameTime;

    // A win at about 26 s leaves the best of 21 s in place, and one at about 16 s takes over.
    for (auto [seconds, best] : {std::pair(25.f, 21.f), {15, 16}}) {
        Enter("ring-race", "truck");
        EXPECT_EQ(Ghost::ghosts.size(), 2u);
        WinAfter(seconds);
        EXPECT_NEAR(Saved().endTime, best, 0.6f);
        EXPECT_EQ(Saved().recordings.size(), 2u);
    }
    // The core is stopped and started anew, so the run has to come from what was stored. It is
    // still a truck, though the player now drives a hatch.
    GameplayCommands::LoadLevel0();
    WaitForCar();
    StopCore();
    DriveOff();
    Enter("ring-race");
    EXPECT_TRUE(Ghost::ghosts.size() == 2 && Saved().templateID == "truck");
}

TEST_F(GhostTest, ADamagedGhostIsLeftOutAndEveryVehicleHasOne) {
    UseAsset().recordingEnabled = true;
    // Four copies with one fault apiece: an unknown template, no samples, a height that is not a
    // number, and a truck with one recording where a truck's run has two.
    auto saved = Make<GhostUtils::Ghosts>(4, Straight("", "", 9));
    (*saved)[0].templateID = "zeppelin";
    (*saved)[1].recordings[0].recordArray.clear();
    (*saved)[2].recordings[0].recordArray[1].bodyPositionY = std::nanf("");
    (*saved)[3].templateID = "truck";
    for (const char* car :
         {"hatch", "saloon", "van", "pickup", "bike", "coupe", "taxi", "bus", "police", "trainer"})
        saved->push_back(Straight("", "", 9, car));
    GhostUtils::SavedGhosts("ring-race")->SetValue(saved);
    Expect("missing ghost template");
    for (int i = 0; i < 3; ++i) Expect("cannot be played");
    Enter("ring-race");
    // Fourteen runs are saved and four are damaged, which leaves the ten added in the loop.
    EXPECT_EQ(Ghost::ghosts.size(), 10u);
    WinAfter(2);
}

} // namespace
} // namespace Lotmark
