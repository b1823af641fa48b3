/*
 * Runs the server in a process of its own under the load of four forked crowds, and reports its
 * processor use, memory, deliveries and delays. The crowds share a Tally with this process: they
 * report there when they are seated, read from it which time counts, and add their totals at their
 * end. So the totals are read only after all of them have exited.
 */
#include "bench/server/Crowd.h"
#include "tests/support/ServerProcess.h"

#include <benchmark/benchmark.h>
#include <iostream>
#include <sys/mman.h>
#include <thread>

namespace engine::online {

using namespace std::chrono_literals;

namespace {

constexpr int Crowds = 4; // a process each
constexpr Time WarmUp = 2s, Measured = 10s;

// Reads the processor clock of another process. It answers 0 when that clock cannot be had.
double ProcessorSeconds(int process) {
    clockid_t clock{};
    timespec used{};
    if (clock_getcpuclockid(process, &clock) == 0) clock_gettime(clock, &used);
    return double(used.tv_sec) + double(used.tv_nsec) / 1e9;
}

// Empties buckets until the share is covered and answers the upper edge of the last one, in steps
// of 0.1 ms. For half of 1000 deliveries with 200 in each bucket, it stops after three: 0.3 ms.
double DelayMs(const Tally& tally, double share) {
    double left = share * double(tally.snapshots + tally.messages);
    std::size_t bucket = 0;
    while (bucket < tally.delays.size() && left > 0) left -= double(tally.delays[bucket++]);
    return std::chrono::duration<double, std::milli>(bucket * Tally::BucketWidth).count();
}

int StartCrowd(const LoadShape& shape, const ServerAddress& server, Tally& tally) {
    if (int process = fork()) return process;
    // The crowd dies with its parent, so an aborted benchmark leaves no clients running.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    try {
        // The rooms must divide evenly by the crowds: 60 rooms give 15 to each.
        Crowd(shape, shape.rooms / Crowds, server, tally).Play();
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        // Five more takes the count past four whatever the others do. The parent stops waiting at
        // once, and its later comparison reports the error.
        tally.seatedCrowds += Crowds + 1;
    }
    // The child must not return into the benchmark it was forked from.
    _exit(0);
}

// ./serve under the load of real clients. The delay runs from the sender's game to the receiver's. The
// machine's load is that of the minute before.
void ServerLoad(benchmark::State& state, LoadShape shape) {
    getloadavg(&state.counters["machine_load"].value, 1);
    const Path folder = std::filesystem::temp_directory_path() / ("server-load-" + std::to_string(getpid()));
    ServerProcess server(folder / "server.key");
    // Shared memory has to be mapped before the fork, or each crowd would count in a copy of its
    // own.
    void* shared = mmap(nullptr, sizeof(Tally), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Tally& tally = *new (shared) Tally;
    std::array<int, Crowds> crowds;
    for (int& crowd : crowds) crowd = StartCrowd(shape, server.Address(), tally);
    for (Time end = SteadyNow() + 2min; tally.seatedCrowds < Crowds && SteadyNow() < end;)
        std::this_thread::sleep_for(10ms);
    std::this_thread::sleep_for(WarmUp);

    const double seconds = std::chrono::duration<double>(Measured).count();
    for (auto _ : state) {
        double before = ProcessorSeconds(server.Id());
        tally.from = SteadyNow();
        tally.until = tally.from.load() + Measured;
        std::this_thread::sleep_for(Measured);
        // 5 processor seconds within the 10 measured ones are 50. Several busy cores can go above
        // 100.
        state.counters["core_%"] = 100 * (ProcessorSeconds(server.Id()) - before) / seconds;
        state.counters["MB"] = server.Megabytes();
    }
    for (int crowd : crowds) waitpid(crowd, nullptr, 0);
    state.counters["snapshots/s"] = double(tally.snapshots) / seconds;
    state.counters["messages/s"] = double(tally.messages) / seconds;
    state.counters["lost"] = double(tally.due - tally.snapshots - tally.messages);
    state.counters["p50_ms"] = DelayMs(tally, 0.5);
    state.counters["p99_ms"] = DelayMs(tally, 0.99);
    if (tally.seatedCrowds != Crowds) state.SkipWithError("not all players have got into their rooms");
    munmap(shared, sizeof(Tally));
    Delete(folder);
}
BENCHMARK_CAPTURE(ServerLoad, 60RoomsOf16, LoadShape{60, 16, 20, true})
    ->Iterations(1)
    ->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(ServerLoad, 120RoomsOf8, LoadShape{120, 8, 25, false})
    ->Iterations(1)
    ->Unit(benchmark::kSecond);
// A fifth of the first, which a busy machine can still carry.
BENCHMARK_CAPTURE(ServerLoad, 12RoomsOf16, LoadShape{12, 16, 20, true})
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

} // namespace

} // namespace engine::online
