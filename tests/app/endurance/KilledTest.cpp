/*
 * Checks that a game killed while it pays or saves leaves either the whole deed or nothing of it
 * on disk. The looking process prepares a save, closes it and starts its own program again as the
 * victim, which does one deed and dies by SIGKILL. Then the looker opens the same save and
 * compares it with the balances noted before. Folder and fuse reach the victim through environment
 * variables, and only one of the two has the save open at a time.
 */
#include "framework/core/services/IDataService.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/generation/SingleplayerMissionsGenerator.h"
#include "game/missions/model/CustomMissionModule.h"
#include "game/missions/start/GeneratedMissionTrigger.h"
#include "game/missions/ui/MissionFacts.h"
#include "tests/app/career/CareerTest.h"

#include <csignal>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Lotmark {

namespace {

using namespace engine;
using Garage::CarStateManager;

// A game in another process is killed in the middle of a deed, and we look at what its next start finds.
class KilledTest : public CareerTest, public testing::WithParamInterface<int> {
protected:
    using Balances = std::map<std::string, std::int64_t>;
    using Jobs = SingleplayerMissionsGenerator;

    static constexpr const char *mission = "bakery-run", *car = "taxi", *missionOfCar = "first-fare";

    // The one who dies

    void StartAsVictim() {
        // This has to come before folders.data is changed: afterwards the parent would be the
        // looker's folder, with the victim's save inside it.
        Delete(folders.data.parent_path());
        folders.data = std::getenv("VICTIM_FOLDER");
        Nembrio::Orvane::Application::CacheRuntimeValues();
        preferences.Open(folders.data / "preferences");
        subscriptions.push_back(LineLogged.Add([](const LogLine& line) {
            // Anything logged above Info ends the victim with code 1. Kill then sees an ordinary
            // exit instead of SIGKILL and fails.
            if (line.kind != LogKind::Info) std::cerr << line.text << "\n", _exit(1);
        }));
        Begin();
        // The job that DoesAJob adds by hand is meant to be the only one, as ExpectJobPaidAndGone
        // counts on 1 or 0.
        Jobs::Config().maxMissionsCount = 0;
        PressDrive();
        WaitForLevel();
    }
    // So many frames and microseconds from now. The game goes on until then.
    static void LightTheFuse() {
        int frames = 0, microseconds = 0;
        std::sscanf(std::getenv("VICTIM_FUSE"), "%d %d", &frames, &microseconds);
        Frame::Add(Frame::Input, 0, [=]() mutable {
            // With 0 frames it goes off at the next input stage; with 3 it lets three pass and
            // goes off at the fourth. After that the count is below zero, so it does not go off
            // again.
            if (frames-- != 0) return;
            // The wait is in a thread of its own, so the frame runs on and death can come in the
            // middle of it, even while a file is being written.
            std::thread([=] { usleep(useconds_t(microseconds)), kill(getpid(), SIGKILL); }).detach();
        });
    }
    void GoOnIntoTown() {
        WaitForResult();
        Continue();
        // If the fuse is longer than the deed, he dies here, and by the same signal, so Kill need
        // not tell the two apart.
        kill(getpid(), SIGKILL);
    }

    // The one who looks

    // Each round is four kills: the second meets what the first has left.
    void KillInRounds(int rounds) {
        chance.Seed(GetParam());
        application.Load();
        // A failure ends the rounds after the current one.
        for (int round = 0; round < rounds && !HasFailure(); ++round) {
            Prepare(mission);
            // There is no Prepare between the two lives, so the balances noted before the first
            // serve for both, and the second may win again what was already won.
            for (int life = 0; life < 2; ++life) Kill("Finishes"), ExpectMissionPaidOnce();
            Prepare(mission);
            Kill("DoesAJob");
            ExpectJobPaidAndGone();
            Prepare(missionOfCar);
            Kill("Crafts");
            ExpectCarOrItsPrice();
        }
        for (const auto& [outcome, times] : outcomes) std::cout << outcome << ": " << times << "\n";
    }

private:
    static Balances AllBalances() {
        Balances all;
        for (const std::string& id : Core::Store()->GetAllCurrencyIDs())
            all[id] = Core::Store()->GetCurrencyCount(id);
        return all;
    }
    static Path VictimsFolder() { return folders.data.parent_path() / "victim"; }
    void OpenSave() {
        preferences.Open(VictimsFolder() / "preferences");
        StartCore();
    }
    // All must be on disk before the victim starts, as he reads the files and not this memory.
    // Afterwards preferences point back to the looker's own folder, away from the one the victim
    // writes to.
    void CloseSave() {
        StopCore();
        ASSERT_TRUE(preferences.FlushNow());
        preferences.Open(folders.data / "preferences");
    }

    void Prepare(const char* next) {
        Delete(VictimsFolder());
        OpenSave();
        OpenCareerUpTo(next);
        // One more than the price of each currency, so the car can be paid for whatever the career
        // has brought in. It is added before the balances are noted and so is part of them.
        for (const auto& cost : CarStateManager::GetVehicleCraftAllCurrencyCosts(car))
            Core::Store()->AddCurrency(cost.currencyId, cost.currencyValue + 1);
        before = AllBalances();
        CloseSave();
    }

    // Most kills come within the few frames in which it is paid and saved.
    void Kill(const std::string& deed) {
        // Seven times in ten the fuse is 0 to 13 frames. Otherwise it goes up to 39 for crafting
        // and up to 449 for the other deeds, which have more to do after the fuse is lit.
        const int frames = chance.Range(0, chance.Value() < 0.7f ? 14 : deed == "Crafts" ? 40 : 450);
        const std::string fuse = Format("{0} {1}", frames, chance.Range(0, 8000));
        const std::string filter = "--gtest_filter=Victim.DISABLED_" + deed;
        std::cout << deed << ", with a fuse of " << fuse << std::endl;
        setenv("VICTIM_FOLDER", VictimsFolder().c_str(), true);
        setenv("VICTIM_FUSE", fuse.c_str(), true);
        const int victim = fork();
        if (victim == 0) {
            // If the looker dies first, the victim is killed as well. The setting outlives the
            // execl below.
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            execl("/proc/self/exe", "victim", "--gtest_also_run_disabled_tests", "--gtest_brief=1",
                  filter.c_str(), nullptr);
            // Reached only when execl fails. _exit leaves without running the exit handlers copied
            // from the looker.
            _exit(127);
        }
        int status = 0;
        waitpid(victim, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "he ended by himself";
    }

    // The save itself says how often the mission was won, and the money has to agree with that. A
    // reward of 100 is due twice after two wins, but only once if it is acquired permanently, and
    // not at all without a win.
    void ExpectMissionPaidOnce() {
        OpenSave();
        const bool isWon = Mission(mission).WasCompleted();
        const int wins = Mission(mission).GetData().completionCount;
        Balances due = before;
        auto add = [&](const auto& rewards) {
            for (const auto& reward : rewards) {
                if (auto pay = As<Nembrio::Missions::Presets::CurrencyReward>(reward); pay && isWon)
                    due[pay->rewardedCurrencyId] +=
                        pay->rewardedCurrencyAmount * (pay->acquiresPermanently ? 1 : wins);
            }
        };
        add(Mission(mission).Rewards());
        for (const auto& medal : MissionFacts::Challenges(Mission(mission)))
            add(medal->rewardsComponent->Rewards());
        EXPECT_EQ(AllBalances(), due);
        EXPECT_EQ(Mission(mission).GetData().starCount, isWon ? 3 : 0);
        ++outcomes[Format("mission won {0} times", Mission(mission).GetData().completionCount)];
        CloseSave();
    }
    void ExpectJobPaidAndGone() {
        OpenSave();
        const bool isDone = CustomMissionModule::QuickJobsFinishedCount()->Value() > 0;
        // Only that the gold has grown is checked, not by how much. Pay and the removal of the job
        // must have been saved together.
        EXPECT_EQ(Gold() > before["Gold"], isDone);
        EXPECT_EQ(Jobs::MissionsCount(), isDone ? 0 : 1);
        ++outcomes[isDone ? "job done" : "job not done"];
        CloseSave();
    }
    void ExpectCarOrItsPrice() {
        OpenSave();
        const bool hasCar = CarStateManager::IsVehicleBought(car);
        // Either the car is there and its full price is gone, or neither: a price paid without a
        // car fails, and so does a car for nothing.
        Balances due = before;
        for (const auto& cost : CarStateManager::GetVehicleCraftAllCurrencyCosts(car))
            due[cost.currencyId] -= hasCar ? cost.currencyValue : 0;
        EXPECT_EQ(AllBalances(), due);
        ++outcomes[hasCar ? "car crafted" : "car not crafted"];
        CloseSave();
    }

    Random chance{0};
    Balances before;
    std::map<std::string, int> outcomes;
};

using Victim = KilledTest;

TEST_F(Victim, DISABLED_Finishes) {
    StartAsVictim();
    StartMission(mission);
    const int gates = int(scenes.FindAll<Waypoint>(true).size());
    for (int i = 0; i < gates; ++i) {
        const Transform& gate = scenes.Find<WaypointController>()->GetElement<Waypoint>(i)->Transform();
        // Lit before the car is put on the last gate, so that the countdown covers the finish and
        // the payment.
        if (i == gates - 1) LightTheFuse();
        Car()->PlaceAt(gate.Position() + Vector3::Up() * 0.01f, gate.Rotation());
        player.Step(5);
    }
    GoOnIntoTown();
}

TEST_F(Victim, DISABLED_DoesAJob) {
    StartAsVictim();
    Ref<MissionTypeData> type = Jobs::GetMissionTypeData("job-route");
    auto job = Make<GeneratedMissionData>();
    job->missionType = type->name;
    job->waypoints = type->waypointsGenerator->GenerateWaypointsData(*type, {}, 0, 1);
    job->disapearTime = Jobs::CurrentTime() + TimeSpan::FromSeconds(900);
    Jobs::Records().push_back(job);
    // The job must be on disk before the fuse is lit. Otherwise an early kill would leave no job
    // at all, where the looker expects 1.
    Core::Data()->SaveAllImmediately();
    ASSERT_TRUE(preferences.FlushNow());
    GeneratedMissionSpawner::Instance()->HandleGenerationStarted();
    player.Step(2);
    GeneratedMissionSpawner::Instance()->SingleMissionsTriggers().front()->TriggerRemotely();
    player.Press("Start");
    WaitForGreen();
    Subscription finishing = LotmarkMission::MissionFinished.Add([](LotmarkMission&) { LightTheFuse(); });
    WinIn(10);
    GoOnIntoTown();
}

TEST_F(Victim, DISABLED_Crafts) {
    StartAsVictim();
    Trigger(missionOfCar).TriggerRemotely();
    player.GoTo("Craft");
    LightTheFuse();
    player.Press("Craft");
    player.WaitFor("UIMissionPanel");
    kill(getpid(), SIGKILL);
}

using LongKilled = KilledTest;
using LongWaitKilled = KilledTest;

TEST_P(LongKilled, NothingIsLostOrDoubledInEightKills) {
    KillInRounds(2);
}
INSTANTIATE_TEST_SUITE_P(, LongKilled, testing::Values(0));

TEST_P(LongWaitKilled, NothingIsLostOrDoubledInTwentyKills) {
    KillInRounds(5);
}
// Seeds 1 to 5 with five rounds of four kills each, 100 kills in all.
INSTANTIATE_TEST_SUITE_P(, LongWaitKilled, testing::Range(1, 6));

} // namespace

} // namespace Lotmark
