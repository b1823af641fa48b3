/*
 * Runs the measurements of a machine in a state of their own and then goes on with the game.
 * RunInBackground switches to that state, has the results saved as they come in, and waits for the
 * Benchmark of its scene to set hasEnded. That component takes the measurements in turn and raises
 * the events.
 */
#include "game/common/benchmark/Benchmark.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/benchmark/ResultSaver.h"

namespace Benchmarking {

using namespace engine;

using Nembrio::Log;

DESCRIBE(BenchmarkingState) {
    c.Base<Nembrio::States::State>();
}
DESCRIBE(Benchmark) {
    c.Base<Component>().FIELD(benchmarkMeasurements);
}

void Benchmark::RunBenchmarking(Delegate<void()> onFinished) {
    // Runs on the host, since the Benchmark itself comes only with the scene of its state. A call
    // during a run is dropped along with its onFinished.
    if (!request.IsRunning()) request = Core::TarselHost()->StartRoutine(RunInBackground(onFinished));
}

void Benchmark::RunBenchmarking(const std::string& nextStateName) {
    RunBenchmarking([nextStateName] { Core::States()->SwitchState(nextStateName); });
}

// Whoever takes the touches meanwhile lays his sub-state over the game, and no switch is possible until it
// lies there.
Routine Benchmark::RunInBackground(Delegate<void()> onFinished) {
    constexpr double longestRun = 12; // seconds
    while (Core::States()->IsSwitchingState()) co_await NextFrame();
    if (canMeasure && !ResultSaver::IsBenchmarkDone()) {
        // Saving lasts for this block only. Results from before a timeout are kept, but without
        // FinishedBenchmark the run is not marked as done.
        Subscription saving = FinishedMeasurement.Add(&ResultSaver::SaveResult);
        Subscription finishing = FinishedBenchmark.Add(&ResultSaver::SaveDone);
        Core::States()->SwitchState<BenchmarkingState>();
        while (Core::States()->IsSwitchingState()) co_await NextFrame();
        double deadline = Clock::RealTime() + longestRun;
        while (instance && !instance->hasEnded && Clock::RealTime() < deadline) co_await NextFrame();
        if (!instance || !instance->hasEnded) Log::Warning("The machine could not be measured.");
        if (instance) instance->Object().Destroy();
    }
    while (Core::States()->IsSwitchingState()) co_await NextFrame();
    // Reached with or without a measurement, and with no switch under way, so onFinished may
    // switch states itself.
    if (onFinished) onFinished();
}

void Benchmark::OnCreated() {
    if (instance) return Object().Destroy();
    instance = this;
}

Routine Benchmark::BenchmarkMeasurements() {
    double start = GameTime();
    Log::Info("Started Benchmark");
    for (const Handle<Measurements::Measurement>& measurement : benchmarkMeasurements) {
        co_await measurement->RunMeasurement();
        if (measurement->result) FinishedMeasurement.Raise(measurement->parameterID, *measurement->result);
        co_await measurement->Clean();
    }
    FinishedMeasurement.Raise("TIME", float(GameTime() - start));
    Log::Info("Finished Benchmark");
    // One that has thrown is taken again at the next start.
    if (std::ranges::all_of(benchmarkMeasurements, [](const auto& each) { return each->result.has_value(); }))
        FinishedBenchmark.Raise();
    // Comes last: on seeing it, RunInBackground ends the saving and destroys this object.
    hasEnded = true;
}

} // namespace Benchmarking
