#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"

#include <ctime>
#include <fstream>

namespace engine {

namespace {

constexpr double TownFrameSeconds = 1 / 60.0;

double MillisecondsOfThisThread() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

double MegabytesInUse() {
    double all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * 4096 / 1e6;
}

// Runs frames until the answer is there and two more, and tells what the longest of them took.
template <class T>
double LongestFrameUntil(const Answer<T>& answer) {
    double longest = 0;
    for (int after = 0; after < 2; after += answer.IsDone()) {
        double began = MillisecondsOfThisThread();
        Frame::Run(TownFrameSeconds);
        longest = std::max(longest, MillisecondsOfThisThread() - began);
    }
    return longest;
}

int ObjectsBelow(const SceneObject& object) {
    int count = 1;
    for (const Ref<SceneObject>& child : object.Children()) count += ObjectsBelow(*child);
    return count;
}

// The town with all its chunks, without a window. What it costs to draw, LongTownRide tells.
void StandingTown(benchmark::State& state) {
    StartCoreOnce();
    double megabytes = MegabytesInUse();
    auto began = std::chrono::steady_clock::now();
    LongestFrameUntil(scenes.Load("Scenes/Town", LoadMode::Beside, LoadPriority::High));
    state.counters["ms to load"] =
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - began).count();
    for (const Ref<SceneObject>& root : scenes.Find("Town")->Roots())
        state.counters["objects"] += ObjectsBelow(*root);

    std::vector<std::string> chunks = scenes.Files();
    std::erase_if(chunks, [](const std::string& path) { return !path.starts_with("Town/Chunks/"); });
    double coming = 0, going = 0;
    for (const std::string& chunk : chunks)
        coming = std::max(coming, LongestFrameUntil(scenes.Load(chunk, LoadMode::Beside, LoadPriority::Low)));
    state.counters["MB"] = MegabytesInUse() - megabytes;
    {
        Allocations allocations(state);
        for (auto _ : state) Frame::Run(TownFrameSeconds);
    }
    for (const std::string& chunk : chunks) going = std::max(going, LongestFrameUntil(scenes.Unload(chunk)));
    state.counters["worst ms, chunk comes"] = coming;
    state.counters["worst ms, chunk goes"] = going;
    LongestFrameUntil(scenes.Unload("Town"));
}
// Below 0.2 ms; at most 1000 ms to load, 6000 objects, 150 MB and 4 ms for a chunk.
BENCHMARK(StandingTown)->Iterations(1000)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace engine
