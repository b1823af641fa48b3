/*
 * Times three things on the lanes of the town: updating the crossings, registering the lanes and
 * building their tree, and finding the lane point nearest to a place. Each benchmark holds a
 * TownLanes, which loads the lanes and destroys them when the function ends, so that the next one
 * starts with its own.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/scene/Template.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"

namespace TrafficSystem {

using namespace engine;

namespace {

// The lanes of the town while it lives.
struct TownLanes {
    TownLanes() {
        StartCoreOnce();
        root = resources.Load<Template>("Town/Lanes")->Create();
    }
    ~TownLanes() { root->DestroyNow(); }

    Handle<SceneObject> root;
};

void AllCrossroadsInAQuietFrame(benchmark::State& state) {
    TownLanes town;
    auto update = [] {
        for (const Handle<TrafficCrossing>& crossing : TrafficCrossing::Crossings()) {
            if (!crossing->allwaysGreen) crossing->UpdateCrossing();
            crossing->OnPhysicsStep();
        }
    };
    // Once before the counting, so that what only the first update needs is left out.
    update();
    Allocations counted(state);
    for (auto _ : state) update();
}
BENCHMARK(AllCrossroadsInAQuietFrame)->Unit(benchmark::kMicrosecond)->Iterations(10000);

void RegisteringTheLanesAndBuildingTheTree(benchmark::State& state) {
    TownLanes town;
    std::vector<Handle<TrafficLineGroup>> lanes = town.root->GetAllBelow<TrafficLineGroup>();
    for (auto _ : state) {
        // The lanes are signed off with the clock stopped, so only signing them on and asking for
        // the tree is timed.
        state.PauseTiming();
        for (const Handle<TrafficLineGroup>& lane : lanes) lane->OnDestroyed();
        state.ResumeTiming();
        for (const Handle<TrafficLineGroup>& lane : lanes) lane->OnCreated();
        TrafficUtils::TrafficQuadTree();
    }
}
BENCHMARK(RegisteringTheLanesAndBuildingTheTree)->Unit(benchmark::kMillisecond)->Iterations(10);

void NearestLanePoint(benchmark::State& state) {
    TownLanes town;
    std::vector<Ref<TrafficPointData>> points = TrafficUtils::TrafficQuadTree().GetAllPoints();
    std::size_t i = 0;
    Allocations counted(state);
    for (auto _ : state) {
        // Steps of 31 keep successive questions apart in the list: of 100 points it would take 0,
        // 31, 62, 93, 24. The place lies about 3.6 from the point, the root of 4 + 9.
        Vector3 beside = points[i++ * 31 % points.size()]->Position() + Vector3{2, 0, 3};
        benchmark::DoNotOptimize(TrafficUtils::GetClosestTrafficPoint(beside, 40));
    }
}
BENCHMARK(NearestLanePoint)->Unit(benchmark::kMicrosecond)->Iterations(100000);

} // namespace

} // namespace TrafficSystem
