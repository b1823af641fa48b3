/*
 * Times the reading of a megabyte of JSON, and MD5 and Base64 one after the other over three
 * million bytes.
 */
#include "engine/base/Base64.h"
#include "engine/base/Hash.h"
#include "engine/base/JsonValue.h"

#include <benchmark/benchmark.h>

namespace engine {

static void ReadOneMegabyteOfJson(benchmark::State& state) {
    std::string text = "[";
    while (text.size() < 1'000'000)
        text += R"({"id":12345,"name":"some car","pose":[1.5,-20.25,3.125],"on":true},)";
    // Overwrites the comma after the last object, since JSON allows none before the closing
    // bracket.
    text.back() = ']';
    for (auto _ : state) benchmark::DoNotOptimize(JsonValue::Read(text));
}
BENCHMARK(ReadOneMegabyteOfJson)->Unit(benchmark::kMillisecond); // at most 20 ms

static void HashAndEncodeThreeMegabytes(benchmark::State& state) {
    std::string text(3'000'000, 'x');
    for (auto _ : state) {
        benchmark::DoNotOptimize(Md5(text));
        benchmark::DoNotOptimize(ToBase64(text));
    }
}
BENCHMARK(HashAndEncodeThreeMegabytes)->Unit(benchmark::kMillisecond); // at most 15 ms

} // namespace engine
