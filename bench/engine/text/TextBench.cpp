/*
 * Measures how fast a long wrapped text is laid out, building the same 10,000 characters again and
 * again into one TextLayout.
 */
#include "engine/base/Files.h"
#include "engine/text/TextLayout.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

// 10,000 characters whose glyphs are known.
void LayOutLongText(benchmark::State& state) {
    folders.content = {"content"};
    Registry::DescribeAll();
    std::string text;
    const char* words[] = {"Drive",   "the",    "yellow", "hatchback", "from",
                           "Harbour", "Street", "to",     "garage",    "12."};
    for (unsigned i = 0; text.size() < 10'000; ++i)
        text += std::string(words[i * 7 % 10]) + (i % 90 == 89 ? "\n" : " ");
    // The loop stops at or just past 10,000, so this cuts the text to the exact number reported as
    // items below.
    text.resize(10'000);
    TextSettings settings;
    settings.size = 20;
    settings.box = {1000, 4000};
    TextLayout layout;
    for (auto _ : state) layout.Build(text, settings);
    state.SetItemsProcessed(state.iterations() * 10'000);
}
BENCHMARK(LayOutLongText)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace engine
