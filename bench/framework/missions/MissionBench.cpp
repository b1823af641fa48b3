/*
 * Measures how long forty full missions take to read and initialize, how much they add to a save,
 * and what one mission with waiting time limits costs in each update. FullMission builds the
 * missions for both benchmarks, and StartCoreOnce provides the core they share. Times are
 * processor time of the calling thread, so the sleeps while waiting for a save don't count.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/missions/ChallengesComponent.h"
#include "framework/missions/MissionsConfig.h"
#include "framework/missions/objectives/OrvaneTimeLimitObjective.h"
#include "framework/missions/rewards/StoreRewards.h"

#include <benchmark/benchmark.h>

namespace Nembrio::Missions {

using namespace engine;
using Serialization::Json;

namespace {

// With five components, two challenges, and a time limit and a reward in each of the three.
Ref<MissionBase> FullMission(std::string identifier) {
    // Called for the mission and for both challenges, and makes a new objective and reward each
    // time, so that none is shared between the three.
    auto fill = [](ObjectivesComponent& objectives, RewardsComponent& rewards) {
        auto limit = Make<Presets::OrvaneTimeLimitObjective>();
        limit->timeLimit = 1e6;
        objectives.AddObjective(limit);
        rewards.AddReward(Make<Presets::CurrencyReward>());
    };
    auto mission = Make<AdvancedMission>(identifier);
    fill(*mission->GetFirstComponent<ObjectivesComponent>(), *mission->GetFirstComponent<RewardsComponent>());
    for (const char* name : {"silver", "gold"}) {
        auto challenge = Make<BasicChallenge>(name);
        challenge->requiresMissionCompletion = true;
        fill(*challenge->objectivesComponent, *challenge->rewardsComponent);
        mission->GetFirstComponent<ChallengesComponent>()->AddChallenge(challenge);
    }
    return mission;
}

double ThreadMilliseconds(const std::function<void()>& work) {
    timespec before, after;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &before);
    work();
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &after);
    // The nanoseconds may differ by a negative number, which the seconds make up for: from 1.9 s
    // to 2.1 s is 1000 - 800 = 200 ms.
    return double(after.tv_sec - before.tv_sec) * 1e3 + double(after.tv_nsec - before.tv_nsec) / 1e6;
}

void FortyMissions(benchmark::State& state) {
    StartCoreOnce();
    MissionsConfig written;
    for (int i = 0; i < 40; ++i) written.missions.push_back(FullMission("m" + std::to_string(i)));
    Ref<PropertyTree> tree = Json::SerializeToPropertyTree(written);
    auto save = [] {
        bool isSaved = false;
        Core::Data()->SaveAll([&](bool) { isSaved = true; });
        // The frame is the loop's step, so each round sleeps first and then runs a frame, until a
        // frame brings the callback.
        for (; !isSaved; Frame::Run(0.02)) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    };
    // Stores what is still waiting from the start, so that the baseline below is a save without
    // changes.
    save();
    for (auto _ : state) {
        double emptySave = ThreadMilliseconds(save);
        // Declared outside the measured work, so that the missions still live during both saves
        // below.
        Ref<MissionsConfig> read;
        state.counters["read_and_initialise_ms"] = ThreadMilliseconds([&] {
            read = Json::DeserializeFromPropertyTree<MissionsConfig>(tree);
            for (const Ref<MissionBase>& mission : read->missions) mission->Initialize();
        });
        // This save takes in what reading and initializing changed. The next one is measured
        // against the baseline and shows what the missions add when nothing is new.
        save();
        state.counters["more_to_a_save_ms"] = ThreadMilliseconds(save) - emptySave;
    }
}
// In a second iteration the baseline would come after missions had been initialized, and the
// counters would keep only the last values.
BENCHMARK(FortyMissions)->Iterations(1);

// Those of two challenges, which wait for their mission.
void TrackedTimeLimit(benchmark::State& state) {
    StartCoreOnce();
    Ref<MissionBase> mission = FullMission("timed");
    auto objectives = mission->GetFirstComponent<ObjectivesComponent>();
    // Takes away the mission's own time limit, the one objective that fill gave it, so that those
    // of the challenges remain.
    objectives->RemoveObjective(objectives->Objectives().front());
    mission->Initialize();
    mission->StartTracking();
    mission->Start();
    Allocations counted(state);
    // One Raise stands for one frame's update, without the rest of the frame.
    for (auto _ : state) Core::TarselHost()->Update.Raise();
}
BENCHMARK(TrackedTimeLimit)->Iterations(1000);

} // namespace

} // namespace Nembrio::Missions
