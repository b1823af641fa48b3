/*
 * Hands work between threads and checks where and when the callbacks run. One test queues calls
 * for the main thread and lets a frame carry them out; the other runs methods on threads of their
 * own and waits for their callbacks. In both, one step throws, and the rest still has to happen.
 */
#include "framework/core/spare/ThreadUtility.h"

#include "tests/support/EngineTest.h"

#include <thread>

namespace Nembrio::Utility {

namespace {

class ThreadUtilityTest : public engine::EngineTest {};

TEST_F(ThreadUtilityTest, CallbacksOfAThreadRunInOneFrameThoughOneThrows) {
    std::string order;
    // Joining first makes sure that all three calls are queued before the check, which then shows
    // that none has run yet.
    std::thread([&] {
        ThreadUtility::ExecuteOnMainThread([&] { order += '1'; });
        ThreadUtility::ExecuteOnMainThread([] { throw std::runtime_error("second callback"); });
        ThreadUtility::ExecuteOnMainThread([&] { order += '3'; });
    }).join();
    EXPECT_EQ(order, "");
    Expect("second callback");
    // One frame runs the whole queue, and the exception of the second call doesn't keep the third
    // from running.
    RunFrames(1);
    EXPECT_EQ(order, "13");
    // On the main thread itself the call runs at once, without waiting for a frame.
    ThreadUtility::ExecuteOnMainThread([&] { order += '4'; });
    EXPECT_EQ(order, "134");
}

TEST_F(ThreadUtilityTest, ThreadsCallBackAlsoAfterAFailure) {
    std::atomic<bool> wasElsewhere = false, isDone = false;
    Expect("broken method");
    // The callback comes although the method threw, and it doesn't come on the main thread. This
    // is why the flags are atomic.
    ThreadUtility::RunMethodInThread([] { throw std::runtime_error("broken method"); },
                                     [&] { wasElsewhere = !ThreadUtility::IsMainThread(); });
    engine::Answer<> answer;
    // The thread's method takes a copy of the answer, yet giving the original completes it. Until
    // then the callback has to wait, although the method itself has returned.
    ThreadUtility::RunMethodInThreadAsync([answer] { return answer; }, [&] { isDone = true; });
    RunUntil([&] { return wasElsewhere.load(); });
    EXPECT_FALSE(isDone);
    answer.Give();
    RunUntil([&] { return isDone.load(); });

    engine::LogCollector log;
    Expect("broken callback");
    ThreadUtility::RunMethodInThread([] {}, [] { throw std::runtime_error("broken callback"); });
    // A callback that throws can't set a flag, so the logged exception is the only sign to wait
    // for.
    RunUntil([&] {
        return std::ranges::any_of(log.Take(),
                                   [](const auto& line) { return line.kind == engine::LogKind::Exception; });
    });
}

} // namespace

} // namespace Nembrio::Utility
