/*
 * Times two parts of the GPS on the lanes of the town: matching a car to them, and searching a
 * path. Both hand their work to MeasureOnEveryLane, which loads the lanes, runs the work once for
 * each, and then measures while it goes round them again until the iterations are used up.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/scene/Template.h"
#include "game/world/gps/GPSMatcher.h"
#include "game/world/roads/TrafficLineGroup.h"

namespace TrafficSystem::GPS {

using namespace engine;

namespace {

// Runs the work for each lane of the town in turn, once before it is measured.
template <class Work>
void MeasureOnEveryLane(benchmark::State& state, const Work& work) {
    StartCoreOnce();
    Handle<SceneObject> town = resources.Load<Template>("Town/Lanes")->Create();
    const Route& lanes = TrafficLineGroup::TrafficLineGroups(PointType::GPS);
    for (const Handle<TrafficLineGroup>& lane : lanes) work(*lane);
    {
        Allocations counted(state);
        std::size_t next = 0;
        for (auto _ : state) work(*lanes[next++ % lanes.size()]);
    }
    town->DestroyNow();
}

void GpsMatchesACar(benchmark::State& state) {
    GPSMatcher matcher(50);
    MeasureOnEveryLane(state, [&](TrafficLineGroup& lane) {
        // The car stands at the lane's first point and looks to the second, so a lane needs at
        // least two.
        Vector3 a = lane.points[0]->Position(), b = lane.points[1]->Position();
        benchmark::DoNotOptimize(matcher.FindClosestGPSPointsWithIntersect({a, (b - a).Normalized()}, {}));
    });
}
BENCHMARK(GpsMatchesACar)->Unit(benchmark::kMicrosecond)->Iterations(10000);

void GpsSearchesTheWholeTown(benchmark::State& state) {
    // Kept outside the work, so that the round before the measuring and the measured ones use the
    // same two objects.
    TrafficAStar search;
    Route route;
    MeasureOnEveryLane(state, [&](TrafficLineGroup& lane) {
        search.GetPathToTarget(route, lane, lane, {.firstMatchEnds = false, .goesRound = true});
    });
}
BENCHMARK(GpsSearchesTheWholeTown)->Unit(benchmark::kMicrosecond)->Iterations(3000);

} // namespace

} // namespace TrafficSystem::GPS
