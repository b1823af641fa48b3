#include "bench/support/Allocations.h"
#include "framework/core/properties/SmartProperty.h"
#include "framework/core/spare/ObjectPool.h"

namespace Nembrio {

namespace {

// The argument is the number of elements that others use meanwhile; it must not matter.
void GetAndRelease(benchmark::State& state) {
    using Element = engine::Ref<SmartProperty<int>>;
    ObjectPool<Element> pool([] { return engine::Make<SmartProperty<int>>(); });
    for (int i = 0; i < state.range(0); ++i) pool.Get();
    pool.Populate(1);
    Allocations allocations(state);
    for (auto _ : state) {
        Element element = pool.Get();
        pool.Release(element);
    }
}
BENCHMARK(GetAndRelease)->Arg(10)->Arg(10000); // at most 200 ns, no allocation

} // namespace

} // namespace Nembrio
