/*
 * Compares frames with and without a route of forty waypoints in a running level. The route is put
 * together as text, then created, given two frames and initialized under the clock; after that its
 * controllers are registered and the usual frame is taken again. Both counters are differences, so
 * what the level costs by itself drops out.
 */
#include "bench/game/Driving.h"
#include "engine/base/Format.h"
#include "engine/scene/Template.h"
#include "game/missions/finish/LotmarkFinishController.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/world/map/CompassWindow.h"
#include "game/world/traffic/TrafficManager.h"

#include <ctime>

#include <benchmark/benchmark.h>

namespace Lotmark {

namespace {

using namespace engine;

// Of the main thread's own work, so that a busy machine does not count.
template <class Work>
double MillisecondsOf(const Work& work) {
    timespec before, after;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &before);
    work();
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &after);
    // The nanoseconds may go down between the readings, and the seconds make up for it: from 1 s
    // 900,000,000 ns to 2 s 100,000,000 ns gives 1000 - 800 = 200 ms.
    return double(after.tv_sec - before.tv_sec) * 1e3 + double(after.tv_nsec - before.tv_nsec) / 1e6;
}

double UsualFrame() {
    std::vector<double> frames(400);
    for (double& frame : frames) frame = MillisecondsOf([] { Frame::Run(0.02); });
    // The middle of 400 sorted frames, so a few slow ones do not move it.
    std::ranges::sort(frames);
    return frames[frames.size() / 2];
}

// Below 0.1 ms more for a frame, and below 50 ms more for the loading.
void RouteOfFortyWaypoints(benchmark::State& state) {
    DriveOff(false);
    TrafficSystem::TrafficManager::Instance().Deactivate(); // its cost varies by more than is measured here
    CompassWindow::Init()->DeInit();                        // missions have none
    std::string route = "<template><object name='Route'><WaypointGroup visitMode='OrderedAllowSkipping'/>";
    for (int i = 0; i < 40; ++i)
        route += Format("<use template='Missions/Elements/Waypoint' index='{0}' position='{1} 0 0'/>", i,
                        20 * i - 400);
    route += "</object></template>";

    for (auto _ : state) {
        // The result is dropped: these 400 frames only warm up.
        UsualFrame();
        double without = UsualFrame();
        Handle<SceneObject> made;
        // Two usual frames are taken off at the end, since two are run inside the measured work.
        state.counters["ms loading"] = MillisecondsOf([&] {
                                           made = Template::FromText(route)->Create();
                                           for (int frame = 0; frame < 2; ++frame) Frame::Run(0.02);
                                           for (const Handle<Waypoint>& each : made->GetAllBelow<Waypoint>())
                                               each->InitAfterLevelIsLoaded();
                                       }) -
                                       2 * without;
        GameFinishMonitor::GameFinishController::Instance()->RegisterControllers();
        double with = UsualFrame();
        made->DestroyNow();
        // The mean of a figure before and one after evens out a slow drift: 2.0 and 2.2 against
        // 2.15 give 0.05 ms more.
        state.counters["ms more a frame"] = with - (without + UsualFrame()) / 2;
    }
}
BENCHMARK(RouteOfFortyWaypoints)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace Lotmark
