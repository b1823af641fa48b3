/*
 * Two long trials of the game. The first drives for an hour of game time, loading the level anew
 * in each round, and compares what is held after round 10 with what is held at the end. The second
 * starts this same program as a player that drives and saves without end, kills it, and checks
 * that the next life begins with no less than the greatest distance confirmed. Test and player
 * share a data folder, named in an environment variable, and a pipe that carries the distances.
 */
#include "engine/scene/Routines.h"
#include "framework/core/services/IDataService.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/player/profile/DistanceMeter.h"
#include "game/player/profile/ExperienceModule.h"
#include "tests/app/screens/KeyPlayer.h"
#include "tests/support/Heap.h"
#include "tests/support/player/PlayerTest.h"

#include <csignal>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace Lotmark {

namespace {

using namespace engine;

class LongEnduranceTest : public KeyPlayer<EngineTest> {
protected:
    void VisitTheSettings() {
        Press(Key::Escape);
        WaitFor("UIGameplayMenu");
        Choose("Settings");
        Press(Key::Escape, 2);
        RunSeconds(0.5);
    }
    void PassThroughTheMenu() {
        GameplayCommands::UnloadCurrentMission();
        Garage::GarageLoader::SkipGarage = [] { return true; };
        Core::States()->SwitchState("menu");
        // Without this wait the caller could take the old GameplayState for the new one.
        RunUntil([] { return !GameplayState::Instance(); });
    }
    // All that could pile up.
    std::map<std::string, double> Stock() {
        RunSeconds(3);
        return {{"bytes", HeapBytes()},
                {"components", double(scenes.FindAll<Component>(true).size())},
                {"routines", double(Routines::All().size())},
                {"open files", double(List("/proc/self/fd").size())}};
    }
};

TEST_F(LongEnduranceTest, AnHourInTheTownLeavesNothingBehind) {
    Subscription noTickets = SpareTickets(), noReminder = SpareReminder();
    GeneratedMissionSpawner::disableMissionGenerator = true;
    application.Load();
    StartGame();
    WaitFor("UIStartScreen");
    StartDriving();
    std::map<std::string, double> early;
    for (int round = 1; round <= 30; ++round) {
        scenes.FindObject("Garages")->SetActive(false); // or he ends up in one
        Press(Key('v'));
        DeviceEvents::KeyDown(Key::Up);
        // 20 and 580 frames of 0.2 s make 120 s a round and 3600 s in thirty; the check for more
        // than that relies on the time spent outside these two runs.
        RunFrames(20, 0.2);
        DeviceEvents::KeyDown(Key::Left); // into whatever stands there, and round and round
        RunFrames(580, 0.2);
        DeviceEvents::KeyUp(Key::Up);
        DeviceEvents::KeyUp(Key::Left);
        VisitTheSettings();
        // Rounds 10 and 30, whose stocks are compared, are both even and so both come through the
        // menu.
        round % 2 ? GameplayCommands::LoadLevel0() : PassThroughTheMenu();
        RunUntil(
            [] { return GameplayState::Instance() && !GameplayState::Instance()->levelLoader->IsLoading(); });
        WaitFor("UIGameplayButtonsHUD");
        if (round == 10) early = Stock(); // in the same view as the last
    }
    EXPECT_GT(GameTime(), 3600);
    // Storm and traffic have a routine or two more or less; what each round left behind would be twenty.
    for (const auto& [what, amount] : Stock())
        EXPECT_NEAR(amount, early[what], 0.02 * early[what] + 5) << what;
}

constexpr const char* FolderVariable = "DATA_OF_THE_KILLED";
// Descriptors outlive execl but variables do not, so both processes have to agree on this number
// beforehand.
constexpr int ReportPipe = 42;

// The other process of the test below. It reports the distance with which it starts, and then each one whose
// save was confirmed.
TEST_F(LongEnduranceTest, DISABLED_PlaysAndSavesUntilItIsKilled) {
    // The fixture's own folder goes, and the one handed over by the parent takes its place, so
    // that each life finds the saves of the last.
    Delete(folders.data.parent_path());
    folders.data = getenv(FolderVariable);
    Nembrio::Orvane::Application::CacheRuntimeValues();
    preferences.Open(folders.data / "preferences");
    LogCollector log;
    // A log line that is not Info, a failed check or a failed write ends the player with code 1,
    // which the parent tells apart from its own kill.
    auto report = [&](double metres) {
        bool isWell =
            std::ranges::all_of(log.Take(), [](const LogLine& line) { return line.kind == LogKind::Info; });
        if (!isWell || HasFailure() || write(ReportPipe, &metres, sizeof metres) < 0) _exit(1);
    };
    StartGame();
    onTestGround = PlayOnTestGround();
    report(ExperienceModule::TotalDistance());
    WaitFor("UIStartScreen");
    StartDriving();
    DeviceEvents::KeyDown(Key::Up);
    for (;;) {
        RunFrames(3);
        scenes.Find<DistanceMeter>()->OnPaused(true); // or most saves would hold nothing new
        // Read before the save and captured by value, so the callback reports what was saved and
        // not how far the car has come since.
        double metres = ExperienceModule::TotalDistance();
        Core::Data()->SaveAll([=](bool succeeded) { succeeded ? report(metres) : _exit(1); });
    }
}

// Eight series side by side, each on a saved game of its own.
class LongKillTest : public EngineTest, public testing::WithParamInterface<int> {
protected:
    // Blocks until a distance arrives. Once the last writing end is closed and the pipe is empty,
    // read gives 0 and this gives nullopt.
    static std::optional<double> NextReport(int pipe) {
        double metres = 0;
        return read(pipe, &metres, sizeof metres) == sizeof metres ? std::optional(metres) : std::nullopt;
    }
    static int StartPlayer(int reports) {
        int process = fork();
        if (process != 0) return process;
        dup2(reports, ReportPipe);
        execl("/proc/self/exe", "player", "--gtest_also_run_disabled_tests", "--gtest_brief=1",
              "--gtest_filter=*PlaysAndSavesUntilItIsKilled", nullptr);
        // Reached only if execl fails; going on would run the parent's tests a second time in the
        // child.
        _exit(1);
    }
};

TEST_P(LongKillTest, NoConfirmedSaveIsLost) {
    setenv(FolderVariable, folders.data.c_str(), 1);
    std::mt19937 random(GetParam());
    double confirmed = 0;
    for (int life = 0; life < 25; ++life) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        int player = StartPlayer(ends[1]);
        // The parent must give up its writing end, or the pipe would never report its end after
        // the player's death and the last loop would hang.
        close(ends[1]);
        std::optional<double> metres = NextReport(ends[0]);
        // A player that dies before its first report counts as -1 and fails even while confirmed
        // is still 0.
        EXPECT_GE(metres.value_or(-1), confirmed) << "at the start of life " << life;

        // Some die in the menu or while loading, most between one save and the next.
        for (int saves = int(random() % 40) - 8; saves > 0 && (metres = NextReport(ends[0])); --saves)
            confirmed = std::max(confirmed, *metres);
        // The count above runs from -8 to 31, so in 9 of 40 cases no further report is awaited.
        // The sleep of under 30 ms then moves the kill to some point within a save or between two.
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 30'000));
        // Reports still in the pipe were confirmed before the kill, so the loop below counts them
        // too.
        kill(player, SIGKILL);
        while ((metres = NextReport(ends[0]))) confirmed = std::max(confirmed, *metres);
        close(ends[0]);
        int status = 0;
        waitpid(player, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)
            << "life " << life << " ended by itself";
    }
    EXPECT_GT(confirmed, 0);
}
INSTANTIATE_TEST_SUITE_P(, LongKillTest, testing::Range(0, 8));

} // namespace

} // namespace Lotmark
