/*
 * Measures what the debug console costs: raising a log line while it is closed, and running a
 * frame after 400 lines with it open or closed.
 */
#include "bench/support/RunningCore.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "tools/debug/tester/Console.h"

#include <benchmark/benchmark.h>

namespace PM::Testing {
namespace {

using namespace engine;

// Sets the switches before it waits, and runs frames because the manager becomes ready only
// through them.
Console& RunningConsole() {
    PrepareFrameworkOnce();
    Surroundings::Permit();
    Surroundings::isForTesters = true;
    PMLogger::EnableDebug();
    while (!PluginManager::IsPluginManagerReady()) Frame::Run(0.02);
    return *Console::Instance();
}

// The number makes each line different, and 200 more letters make it long.
LogLine LongLine(int number) {
    return {LogKind::Info, std::to_string(number) + std::string(200, 'x'), "game/world/Spinner.cpp:12"};
}

void LineForClosedConsole(benchmark::State& state) {
    RunningConsole();
    LogLine line = LongLine(0);
    for (auto _ : state) LineLogged.Raise(line);
}
BENCHMARK(LineForClosedConsole); // at most 1 µs

// The argument is whether the console is open.
void FrameWith400Lines(benchmark::State& state) {
    Console& console = RunningConsole();
    for (int i = 0; i < 400; ++i) LineLogged.Raise(LongLine(i));
    if (state.range(0)) console.ShowConsole();
    // One frame outside the measurement takes up the new lines and the opening.
    Frame::Run(0.02);
    for (auto _ : state) Frame::Run(0.02);
    // The console is one shared instance, so it is closed again for the next run.
    console.HideConsole();
}
BENCHMARK(FrameWith400Lines)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond); // at most 1 ms apart

} // namespace
} // namespace PM::Testing
