/*
 * Times reading an integer player property back by its key, for two different keys. The value is
 * saved before the counting starts, so each read has something to find.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "game/common/properties/PropertyManager.h"

namespace Lotmark {
namespace {

// Under 0.2 µs, and no allocation.
void ReadPlayerProperty(benchmark::State& state, const char* key) {
    StartCoreOnce();
    PropertyManager::Save(key, 3);
    Allocations allocations(state);
    for (auto _ : state) benchmark::DoNotOptimize(PropertyManager::Load<int>(key));
}
BENCHMARK_CAPTURE(ReadPlayerProperty, defined, "SinglePlayerMissionsCompleted");
BENCHMARK_CAPTURE(ReadPlayerProperty, free, "SomeLongerKeyOfATutorial");

} // namespace
} // namespace Lotmark
