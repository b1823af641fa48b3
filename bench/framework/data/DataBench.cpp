/*
 * Measures saving, loading and reading a large data container in a running core. LargeSave sets up
 * folders of its own, starts the core, fills the container and saves it once; its destructor stops
 * the core before it deletes the folder. The engine and the core are global, so only one LargeSave
 * may live at a time, and its methods are static. Start, Stop and Save begin something that is
 * completed over several frames, and RunUntil supplies those frames.
 */
#include "bench/support/Allocations.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"

#include <thread>
#include <unistd.h>

namespace Nembrio::Data {

namespace {

// What this thread has computed so far.
double CpuMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// A running core whose container "Local" holds 5,000 properties, 3 MB as stored text.
class LargeSave {
public:
    LargeSave() {
        engine::Registry::DescribeAll();
        engine::application.isHeadless = true;
        // The process number keeps runs at the same time apart, and the folder also stands first
        // in the content folders, where the empty config.json is written before the core starts.
        engine::folders.data =
            std::filesystem::temp_directory_path() / engine::Format("data-bench-{0}", getpid());
        engine::folders.content = {engine::folders.data, "content"};
        engine::ShowLogText(engine::LogKind::Info, false);
        engine::WriteText(engine::folders.data / "Core/config.json", "{}");
        Log::Create();
        Start();
        for (int i = 0; i < 2500; ++i) {
            Core::Data()->GetProperty<int>(engine::Format("number of mission {0}", i), i);
            // 2,500 texts of 800 characters make up 2 MB of the container.
            Core::Data()->GetProperty<std::string>(engine::Format("ghost of mission {0}", i),
                                                   std::string(800, 'g'));
        }
        Save();
    }
    ~LargeSave() {
        Stop();
        engine::Delete(engine::folders.data);
    }

    static void Start() {
        engine::preferences.Open(engine::folders.data / "preferences");
        Core::Initialize();
        RunUntil(Core::IsInitialized);
    }
    static void Stop() {
        Core::Deinitialize();
        RunUntil([] { return !Core::IsDeinitializing(); });
        engine::Frame::Run(0);
    }
    // Milliseconds of the main thread.
    struct Cost {
        double call = 0;
        double frames = 0; // until the callback
    };
    static Cost Save() {
        // A text that grows shifts all behind it, so that every chunk changes.
        auto first = Core::Data()->GetProperty<std::string>("ghost of mission 0");
        first->SetValue(first->Value() + "g");
        bool isDone = false;
        double start = CpuMilliseconds();
        Core::Data()->Save("Local", [&](const std::string&, bool) { isDone = true; });
        // Elements in braces are evaluated from left to right, so the cost of the call is taken
        // before RunUntil starts. RunUntil returns only after the callback, which keeps the
        // captured isDone alive for it.
        return {CpuMilliseconds() - start, RunUntil([&] { return isDone; })};
    }

private:
    // Runs frames until the condition holds and returns the processor time of the frames alone;
    // the sleep imitates 60 frames a second and isn't counted. If the condition holds at once, no
    // frame runs and the result is 0. It has no time limit, so the condition must be one that
    // frames bring about.
    static double RunUntil(const std::function<bool()>& condition) {
        double milliseconds = 0;
        while (!condition()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
            double start = CpuMilliseconds();
            engine::Frame::Run(0);
            milliseconds += CpuMilliseconds() - start;
        }
        return milliseconds;
    }
};

// "Time" is the wait for the callback, at 60 frames a second.
void SaveLargeContainer(benchmark::State& state) {
    using benchmark::Counter;
    LargeSave game;
    LargeSave::Cost sum;
    for (auto _ : state) {
        LargeSave::Cost cost = game.Save();
        sum = {sum.call + cost.call, sum.frames + cost.frames};
    }
    // The flag divides by the iterations: a sum of 120 ms over 30 saves shows as 4.
    state.counters["ms in the call"] = Counter(sum.call, Counter::kAvgIterations);
    state.counters["ms in frames"] = Counter(sum.frames, Counter::kAvgIterations);
    state.counters["stored bytes"] = double(*engine::Length(engine::folders.data / "preferences"));
}
BENCHMARK(SaveLargeContainer)->Unit(benchmark::kMillisecond)->Iterations(30); // aim: 4 ms of the main thread

// From the file to a running core.
void LoadLargeContainer(benchmark::State& state) {
    LargeSave game;
    for (auto _ : state) {
        state.PauseTiming();
        game.Stop();
        state.ResumeTiming();
        // Every iteration ends with a running core, which the next Stop and the destructor rely
        // on. The real time includes the sleeps of 16 ms between frames.
        game.Start();
    }
}
BENCHMARK(LoadLargeContainer)->Unit(benchmark::kMillisecond)->Iterations(10);

void GetExistingProperty(benchmark::State& state) {
    LargeSave game;
    Allocations allocations(state);
    // The constructor made the numbers 0 to 2499, so this one exists.
    for (auto _ : state) benchmark::DoNotOptimize(Core::Data()->GetProperty<int>("number of mission 1234"));
}
BENCHMARK(GetExistingProperty); // no allocation

} // namespace

} // namespace Nembrio::Data
