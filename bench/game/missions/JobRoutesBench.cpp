/*
 * Times the waypoint generator of one mission type for each argument from 0 to 6, with the town's
 * lanes loaded for as long as the loop runs.
 */
#include "bench/support/RunningCore.h"
#include "engine/scene/Template.h"
#include "game/missions/generation/SingleplayerMissionsGenerator.h"

#include <benchmark/benchmark.h>

namespace Lotmark {

using namespace engine;

namespace {

// One is made while the player drives.
void JobRoute(benchmark::State& state) {
    StartCoreOnce();
    Handle<SceneObject> town = resources.Load<Template>("Town/Lanes")->Create();
    const MissionTypeData& type =
        *SingleplayerMissionsGenerator::Config().missionTypeDatas.at(state.range(0));
    state.SetLabel(type.name);
    // Goes up with each iteration, so the 500 rounds use seeds 0 to 499, the same for each type.
    int seed = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(type.waypointsGenerator->GenerateWaypointsData(type, {}, 60, seed++));
    town->DestroyNow();
}
BENCHMARK(JobRoute)->DenseRange(0, 6)->Unit(benchmark::kMicrosecond)->Iterations(500);

} // namespace

} // namespace Lotmark
