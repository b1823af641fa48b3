/*
 * Measures raising the host's update event to many subscribers, each with an owner of its own.
 */
#include "bench/support/Allocations.h"
#include "framework/core/host/TarselHostService.h"
#include "framework/core/host/TarselWatcher.h"

namespace Nembrio {

namespace {

// One frame's update of 500 services.
void RaiseUpdate(benchmark::State& state) {
    constexpr int subscribers = 500;
    auto host = engine::Make<Orvane::TarselHostService>();
    // Update.Add gets plain pointers, so this list is what keeps the owners alive while the event
    // is raised.
    std::vector<engine::Ref<TarselWatcher>> owners;
    int calls = 0;
    for (int i = 0; i < subscribers; ++i) {
        owners.push_back(engine::Make<TarselWatcher>());
        host->Update.Add(owners.back().Get(), [&calls] { ++calls; });
    }
    Allocations allocations(state);
    for (auto _ : state) host->Update.Raise();
    using benchmark::Counter;
    // The flags turn 500 into time divided by subscribers and iterations: 5 µs for one Raise shows
    // as 10 ns.
    state.counters["per subscriber"] =
        Counter(subscribers, Counter::kIsIterationInvariantRate | Counter::kInvert);
}
BENCHMARK(RaiseUpdate); // at most 10 ns per subscriber, no allocation

} // namespace

} // namespace Nembrio
