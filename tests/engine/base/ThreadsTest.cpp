/*
 * Hands work between threads and checks where and in which order it runs: callbacks for the main
 * thread, jobs on a worker pool, a loop split into parts and a named thread. The test body plays
 * the main thread, so posted callbacks wait until it calls RunPosted. Some jobs throw on purpose,
 * and a LogCollector takes the log lines this causes.
 */
#include "engine/base/InParallel.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/SimulatedTime.h"
#include "engine/base/WorkerPool.h"

#include <gtest/gtest.h>
#include <latch>

namespace engine {

TEST(MainThread, RunsWhatWasPostedInOrder) {
    LogCollector collector;
    std::string order;
    std::thread([&] {
        EXPECT_FALSE(IsMainThread());
        Post([&] {
            order += 'a';
            Post([&] { order += 'd'; });
            // On the main thread Run executes at once, while Post waits for the next RunPosted. So
            // the first round gives "abc" and 'd' follows in the second.
            engine::Run([&] { order += 'b'; });
            throw std::runtime_error("broken");
        });
        engine::Run([&] { order += 'c'; });
    }).join();
    EXPECT_EQ(order, "");
    RunPosted();
    EXPECT_EQ(order, "abc");
    RunPosted();
    EXPECT_EQ(order, "abcd");
    EXPECT_EQ(collector.Take().size(), 1u);
}

TEST(WorkerPool, WorksSideBySideAndSurvivesFailures) {
    LogCollector collector;
    // Jobs 0 and 1 each block until the other has arrived, so a pool with a single worker would
    // hang here.
    std::latch together(2);
    std::latch done(100);
    for (int i = 0; i < 100; ++i)
        RunOnPool([&, i] {
            if (i < 2) together.arrive_and_wait();
            done.count_down();
            // Thrown after the count, so done still reaches zero. The log line may come later than
            // that, which is why the test then polls the collector.
            if (i == 50) throw std::runtime_error("broken");
        });
    done.wait();
    while (collector.Take().empty()) std::this_thread::yield();
}

TEST(WorkerPool, IsWaitedForWhileTimeIsSimulated) {
    isTimeSimulated = true;
    std::string order;
    for (char name : {'a', 'b'})
        RunOnPool([&, name] {
            EXPECT_FALSE(IsMainThread());
            // Under simulated time the inner job has finished when RunOnPool returns, so its
            // letter comes before the dot.
            RunOnPool([&] { order += name; });
            order += '.';
        });
    isTimeSimulated = false;
    EXPECT_EQ(order, "a.b.");
}

TEST(InParallel, DoesEachPartOnceAndReturnsWithTheLast) {
    LogCollector collector;
    for (std::size_t count : {0, 1, 3, 200}) {
        std::vector<std::atomic<int>> parts(count);
        InParallel(count, [&](std::size_t i) {
            ++parts[i];
            // Only the round with 200 parts gets as far as part 150, so one log line is expected
            // from all four rounds.
            if (i == 150) throw std::runtime_error("broken");
        });
        EXPECT_TRUE(std::ranges::all_of(parts, [](int times) { return times == 1; })) << count;
    }
    EXPECT_EQ(collector.Take().size(), 1u);
}

TEST(NamedThread, StopsWhenItGoes) {
    std::atomic<bool> wasAsked = false;
    {
        NamedThread thread("Counter of something", [&](std::stop_token stop) {
            while (!stop.stop_requested()) std::this_thread::yield();
            wasAsked = true;
        });
        EXPECT_TRUE(thread.IsRunning());
    }
    EXPECT_TRUE(wasAsked);
}

} // namespace engine
