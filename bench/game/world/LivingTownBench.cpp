#include "bench/game/Driving.h"
#include "bench/support/Allocations.h"
#include "engine/scene/Times.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/town/Places.h"

#include <ctime>
#include <iostream>

namespace Lotmark {

using namespace engine;

namespace {

// A whole frame without drawing, at the square among 25 cars and 30 people. Run it in a process of its own.
void LivingTown(benchmark::State& state) {
    DriveOff(false);
    Performance::PerformanceConfigNode::SetTier("High");
    GameplayState::LoadLevel("level00");
    FinishLoading();
    const Transform& square = Places::Find("TownSquare.mark")->Transform();
    PlayersCar::Vehicle()->PlaceAt(square.Position(), square.Rotation());
    for (int frame = 0; frame < 3600; ++frame) Frame::Run(1 / 60.0);

    std::vector<double> frames; // milliseconds of processor time
    frames.reserve(std::size_t(state.max_iterations));
    {
        Allocations allocations(state);
        for (auto _ : state) {
            std::clock_t began = std::clock();
            Frame::Run(1 / 60.0);
            frames.push_back(1e3 * double(std::clock() - began) / CLOCKS_PER_SEC);
        }
    }
    std::ranges::sort(frames);
    state.counters["ms, 99 of 100"] = frames[frames.size() * 99 / 100];

    Times::Measure();
    for (int frame = 0; frame < 600; ++frame) Frame::Run(1 / 60.0);
    std::cout << Times::Report();
}
BENCHMARK(LivingTown)->Iterations(3600)->Unit(benchmark::kMillisecond); // 2 ms, and 4 for 99 of 100

} // namespace

} // namespace Lotmark
