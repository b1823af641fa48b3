/*
 * Measures what other players' cars cost: the snapshot playback by itself, whole frames with none
 * or seven of the cars, the frame in which one is created, and the switching of a car's
 * transparency. The last three drive off first and destroy their cars themselves; the playback
 * runs without a level.
 */
#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "engine/scene/Template.h"
#include "game/multiplayer/cars/SnapshotPlayback.h"
#include "game/vehicles/effects/PlayerTransparency.h"

namespace Lotmark::Multiplayer {

namespace {

using namespace engine;

Handle<SceneObject> CreateRemoteCar(const Vector3& place) {
    return resources.Load<Template>(LevelLoader::VehiclePath("saloon") + "Remote")->Create(place, {});
}

// One car in one step: at most 2 µs, and no allocation.
void PlaySnapshots(benchmark::State& state) {
    SnapshotPlayback playback;
    SnapshotPlayback::Snapshot shot;
    shot.velocity = {0, 0, 20};
    int steps = 0;
    Allocations counting(state);
    for (auto _ : state) {
        // Starts again at 0 after 50,000 steps, which is 1000 s, so it stays below that however
        // many iterations are run.
        double now = (steps++ % 50'000) * 0.02;
        // The snapshot is renewed in each fifth step, 0.1 s apart, and buffered again unchanged in
        // the steps between. It is first filled when steps is 5 and now is 0.08, with z = 1.6, in
        // keeping with the velocity of 20.
        if (steps % 5 == 0) {
            shot.sendTimestamp = shot.reciveTimestamp = float(now);
            shot.position.z = float(now * 20);
            shot.rotation = Quaternion::Euler(0, float(now * 10), 0);
        }
        playback.BufferData(shot, now);
        benchmark::DoNotOptimize(playback.Step(now, 0.02f));
    }
}
BENCHMARK(PlaySnapshots);

// A frame without drawing, with so many remote cars that move.
void FrameWithRemoteCars(benchmark::State& state) {
    DriveOff(true);
    std::vector<Handle<SceneObject>> cars;
    for (int i = 0; i < state.range(0); ++i) cars.push_back(CreateRemoteCar({float(i) * 3 - 9, 0, 12}));
    // Changes its sign each frame, so the cars are moved in every frame and yet do not wander off.
    float swing = 0.1f;
    for (auto _ : state) {
        swing = -swing;
        for (const auto& car : cars) car->Transform().SetPosition(car->Transform().ToWorld({0, 0, swing}));
        Frame::Run(0.02);
    }
    for (const auto& car : cars) car->DestroyNow();
}
BENCHMARK(FrameWithRemoteCars)->Arg(0)->Arg(7)->Unit(benchmark::kMicrosecond);

// The frame in which a player's car comes: at most 5 ms more.
void FrameOfAJoin(benchmark::State& state) {
    DriveOff(true);
    for (auto _ : state) {
        Handle<SceneObject> car = CreateRemoteCar({0, 0, 12});
        Frame::Run(0.02);
        car->DestroyNow();
    }
}
BENCHMARK(FrameOfAJoin)->Unit(benchmark::kMillisecond);

// No allocation after the first time.
void GhostAndBack(benchmark::State& state) {
    DriveOff(true);
    Handle<SceneObject> car = CreateRemoteCar({0, 0, 12});
    Handle<PlayerTransparency> looks = car->GetBelow<PlayerTransparency>();
    // Both directions are gone through once before the counting begins.
    for (int i = 0; i < 2; ++i) looks->ToggleTransparency();
    {
        Allocations counting(state);
        for (auto _ : state) looks->ToggleTransparency();
    }
    car->DestroyNow();
}
BENCHMARK(GhostAndBack);

} // namespace

} // namespace Lotmark::Multiplayer
