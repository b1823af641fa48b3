/*
 * Times how long forty missions take to answer whether they are unlocked and whether they can be
 * started. Each mission gets its own component with a car requirement and an earlier mission's
 * requirement, and is initialized before the loop, so that only the questions are timed.
 */
#include "bench/support/RunningCore.h"
#include "framework/missions/requirements/RequirementsComponent.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/requirements/ProgressRequirements.h"
#include "game/missions/requirements/VehicleRequirements.h"

#include <benchmark/benchmark.h>

namespace Lotmark {
namespace {

using namespace engine;

// What the markers of a career ask: each mission needs an earlier one and a car.
void AskFortyMissions(benchmark::State& state) {
    StartCoreOnce();
    std::vector<Ref<LotmarkMission>> missions;
    for (int i = 0; i < 40; ++i) {
        auto earlier = Make<ParkingMissionRequirement>();
        earlier->requiredMissions = {"level00"};
        auto car = Make<VehicleRequirement>();
        car->allowedCars = {{"van"}};
        auto needs = Make<Nembrio::Missions::RequirementsComponent>();
        needs->AddRequirement(car);
        needs->AddRequirement(earlier);
        missions.emplace_back(Make<LotmarkMission>("asked" + std::to_string(i)))->AddComponent(needs);
        missions.back()->Initialize();
    }
    for (auto _ : state) {
        // The two answers are added, not joined with &&, so that the second question is asked even
        // when the first is answered with no.
        for (const Ref<LotmarkMission>& mission : missions)
            benchmark::DoNotOptimize(mission->IsUnlocked() + mission->CanBeStarted());
    }
}
BENCHMARK(AskFortyMissions)->Unit(benchmark::kMicrosecond)->Iterations(2000);

} // namespace
} // namespace Lotmark
