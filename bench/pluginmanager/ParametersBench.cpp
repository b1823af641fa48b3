/*
 * Measures how long PluginManager takes to look up one parameter among 300, for a key that exists
 * and for one that does not.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/base/Number.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"

namespace PM {
namespace {

using namespace engine;

// The argument is whether the key exists.
void LookUpParameter(benchmark::State& state) {
    PrepareFrameworkOnce();
    Surroundings::Permit();
    while (!PluginManager::IsPluginManagerReady()) Frame::Run(0.02);
    TextMap parameters;
    for (int i = 0; i < 300; ++i) parameters.Set("PM_SOME_PARAMETER_" + ToText(i), "TRUE");
    PluginManager::RefreshConfig(parameters);
    // Numbers 0 to 299 are set, so 150 is found. The missing key begins like all the others and
    // cannot be told apart by its first letters.
    std::string key = state.range(0) ? "PM_SOME_PARAMETER_150" : "PM_SOME_PARAMETER_OF_NOBODY";
    Allocations allocations(state);
    for (auto _ : state) benchmark::DoNotOptimize(PluginManager::GetParameter(key));
}
BENCHMARK(LookUpParameter)->Arg(0)->Arg(1); // at most 100 ns, no allocation

} // namespace
} // namespace PM
