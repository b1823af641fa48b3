#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "engine/scene/SceneLoader.h"
#include "game/flow/levels/ChunksLoader.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

#include <ctime>
#include <thread>

namespace Lotmark {

namespace {

using namespace engine;

// Milliseconds of the main thread's own work, so that a busy machine does not count.
double TimeFrame() {
    auto spent = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    };
    double before = spent();
    Frame::Run(1 / 60.0);
    return spent() - before;
}

// From the press to driving below 3 s, a restart below 1 s.
void TownRestart(benchmark::State& state) {
    state.counters["ms to drive"] = DriveOff(false);
    for (auto _ : state) {
        GameplayState::Instance()->levelLoader->RestartLevelNew();
        FinishLoading();
    }
}
BENCHMARK(TownRestart)->Iterations(5)->Unit(benchmark::kMillisecond);

// Below 20 µs, and no allocation.
void TownDistanceStep(benchmark::State& state) {
    DriveOff(false);
    Handle<ChunksLoader> loader = scenes.Find<ChunksLoader>();
    if (!loader) return state.SkipWithError("needs a process in which no other benchmark has driven");
    Allocations allocations(state);
    for (auto _ : state) loader->OnFrame();
}
BENCHMARK(TownDistanceStep)->Unit(benchmark::kMicrosecond);

// From west to east at 150 km/h: no frame takes 4 ms more than the usual one.
void TownCrossing(benchmark::State& state) {
    DriveOff(false);
    GameplayCommands::LockPhysicsInMyCar(GameplayState::Instance());
    Transform& car = PlayersCar::Vehicle()->Transform();
    car.SetPosition({-550, 40, 0});
    for (int i = 0; i < 100 || SceneLoader::IsLoading(); ++i) TimeFrame();
    std::vector<double> frames;
    for (auto _ : state) {
        car.Move(Vector3::Right() * (150 / 3.6f / 60));
        frames.push_back(TimeFrame());
        if (SceneLoader::IsLoading()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    std::ranges::sort(frames);
    state.counters["ms usual frame"] = frames[frames.size() / 2];
    state.counters["ms 99th of 100"] = frames[frames.size() * 99 / 100];
    state.counters["ms worst frame"] = frames.back();
}
BENCHMARK(TownCrossing)->Iterations(1580)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace Lotmark
