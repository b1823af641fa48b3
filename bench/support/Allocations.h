#pragma once

#include <benchmark/benchmark.h>

#include <cstdint>

// Reports how often each iteration of a benchmark asks for memory. It counts while it lives.
class Allocations {
public:
    explicit Allocations(benchmark::State& state) : state(state), before(Count()) {}
    ~Allocations() { state.counters["allocations"] = double(Count() - before) / double(state.iterations()); }

private:
    static std::int64_t Count(); // since the program began

    benchmark::State& state;
    std::int64_t before;
};
