#include "engine/base/CallStack.h"

#include <benchmark/benchmark.h>

namespace {

[[gnu::noinline]] void Note(int depth) {
    if (depth == 0)
        benchmark::DoNotOptimize(engine::CallStack::Here());
    else
        Note(depth - 1);
    benchmark::ClobberMemory();
}

// What a throw costs more for remembering its call stack, by the number of functions in it.
void CallStackHere(benchmark::State& state) {
    for (auto _ : state) Note(static_cast<int>(state.range(0)));
}
BENCHMARK(CallStackHere)->Arg(4)->Arg(32);

} // namespace
