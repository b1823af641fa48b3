#pragma once

#include "engine/base/OnlyOne.h"
#include "framework/ui/states/State.h"
#include "game/common/benchmark/Measurements.h"

namespace Benchmarking {

// The state whose scene holds the Benchmark.
class BenchmarkingState final : public Nembrio::States::State {
    DESCRIBED(BenchmarkingState)
};

// Takes its measurements one after another, at the first start on a machine.
class Benchmark final : public engine::Component, public engine::OnlyOne<Benchmark> {
    DESCRIBED(Benchmark)

public:
    // Set by a program whose frames go into a window and take the time that they take. No other measures.
    inline static bool canMeasure = false;

    inline static engine::Event<const std::string&, float> FinishedMeasurement; // its id and result
    inline static engine::Event<> FinishedBenchmark;

    // Measures if that is still due, and then goes on: also when it cannot be done. Nothing during a run.
    static void RunBenchmarking(engine::Delegate<void()> onFinished);
    static void RunBenchmarking(const std::string& nextStateName);

    std::vector<engine::Handle<Measurements::Measurement>> benchmarkMeasurements;

    void OnCreated() override;
    void OnStarted() override { Start(BenchmarkMeasurements()); }

private:
    static engine::Routine RunInBackground(engine::Delegate<void()> onFinished);
    engine::Routine BenchmarkMeasurements();

    inline static engine::RunningRoutine request;
    bool hasEnded = false;
};

} // namespace Benchmarking
