/*
 * Measures reading the configuration and taking, writing and reading a save of 10,000 properties.
 * The inputs are prepared before the loops, so that only the lookup, the parsing or the
 * serialization itself is timed. The two benchmarks that build whole object trees call FreeBuried
 * in each iteration, which puts the cost of releasing them inside the measured time and keeps them
 * from adding up.
 */
#include "bench/support/Allocations.h"
#include "engine/base/Files.h"
#include "framework/core/config/Config.h"
#include "framework/core/diagnostics/DiagnosticsConfig.h"
#include "framework/core/serialization/BinarySerializer.h"
#include "framework/core/serialization/BinarySnapshot.h"
#include "framework/core/serialization/Json.h"

namespace Nembrio {

namespace {

using namespace Serialization;
using engine::Make;
using engine::Ref;

void LookUpNodeThatNobodyHolds(benchmark::State& state) {
    engine::Registry::DescribeAll();
    auto config = Make<Config::Config>(*Json::GetPropertyTreeFromJson(R"({"diagnostics":{}})"));
    auto lookUp = [&] { return config->GetDeserializedPropertyTree<DiagnosticsConfig>("diagnostics"); };
    // The first lookup is made before the counting starts. Its result is dropped at once, as are
    // those in the loop, so no lookup finds the node held by a caller.
    lookUp();
    Allocations allocations(state);
    for (auto _ : state) {
        // The limit of 20 ms for these 100,000 lookups comes to 200 ns each.
        for (int i = 0; i < 100'000; ++i) benchmark::DoNotOptimize(lookUp());
    }
}
BENCHMARK(LookUpNodeThatNobodyHolds)->Unit(benchmark::kMillisecond); // at most 20 ms, no allocation

// The argument is the number of copies in one text; the speed must not depend on it.
void ParseDeliveredConfig(benchmark::State& state) {
    // On Linux this link names the running program, so the file is found beside it whatever the
    // working directory is.
    engine::Path build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    std::string delivered = engine::ReadText(build / "content/Core/config.json").value();
    std::string text = "[" + delivered;
    // Joins the copies into one JSON array: an argument of 3 gives "[c,c,c]", where c is the
    // delivered text. With 1 the loop adds nothing.
    for (int i = 1; i < state.range(0); ++i) text += "," + delivered;
    text += "]";
    for (auto _ : state) {
        Json::GetPropertyTreeFromJson(text);
        engine::Lifetime::FreeBuried();
    }
    // Bytes per second can be compared between the two arguments, which the time per iteration
    // can't.
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ParseDeliveredConfig)->Arg(1)->Arg(30)->Unit(benchmark::kMillisecond);

using Properties = engine::OrderedMap<std::string, Ref<ISmartProperty>>;

Ref<Properties> TenThousandProperties() {
    engine::Registry::DescribeAll();
    auto properties = Make<Properties>();
    // Steps by two and adds two properties each time: 5,000 rounds make 10,000, under even numbers
    // only.
    for (int i = 0; i < 10'000; i += 2) {
        properties->Add("mission_score_" + std::to_string(i), Make<SmartProperty<int>>(i));
        properties->Add("mission_name_" + std::to_string(i),
                        Make<SmartProperty<std::string>>("Around the town"));
    }
    return properties;
}

// What SerializeAsync costs the main thread.
void TakeValuesOfSave(benchmark::State& state) {
    Ref<Properties> properties = TenThousandProperties();
    for (auto _ : state) benchmark::DoNotOptimize(Binary::Snapshot(*properties.Object()));
}
BENCHMARK(TakeValuesOfSave)->Unit(benchmark::kMillisecond);

void EncodeWholeSave(benchmark::State& state) {
    Ref<Properties> properties = TenThousandProperties();
    for (auto _ : state) benchmark::DoNotOptimize(BinarySerializer::SerializeToString(properties));
}
BENCHMARK(EncodeWholeSave)->Unit(benchmark::kMillisecond);

void ReadWholeSave(benchmark::State& state) {
    // The properties are a temporary that goes away after this statement; the loop works from the
    // text alone.
    std::string save = BinarySerializer::SerializeToString(TenThousandProperties());
    for (auto _ : state) {
        BinarySerializer::Deserialize<Properties>(save);
        engine::Lifetime::FreeBuried();
    }
}
BENCHMARK(ReadWholeSave)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace Nembrio
