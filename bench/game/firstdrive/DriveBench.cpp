#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/input/DeviceEvents.h"
#include "engine/scene/Times.h"

#include <iostream>

namespace engine {

namespace {

constexpr double FrameSeconds = 1 / 60.0;

// The whole game without a window, while the car goes round at full throttle. Afterwards it prints where the
// time of a frame goes.
void DriveFrame(benchmark::State& state) {
    StartCoreOnce(true);
    state.counters["ms to menu"] = FinishSwitch();
    state.counters["ms to drive"] = Lotmark::DriveOff(true);
    DeviceEvents::KeyDown(Key::Up);
    DeviceEvents::KeyDown(Key::Left);
    for (int i = 0; i < 300; ++i) Frame::Run(FrameSeconds);
    {
        Allocations allocations(state);
        for (auto _ : state) Frame::Run(FrameSeconds);
    }
    Times::Measure();
    for (int i = 0; i < 1800; ++i) Frame::Run(FrameSeconds);
    std::cout << "Start of the services:\n" << Core::StartTimes() << Times::Report();
}
BENCHMARK(DriveFrame)->Iterations(1800)->Unit(benchmark::kMillisecond); // below 2 ms; the camera below 0.1

} // namespace

} // namespace engine
