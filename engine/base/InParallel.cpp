/*
 * Spreads numbered work over the calling thread and at most seven pool threads. Each draws the
 * next index from a shared counter, and the caller waits until the finished pieces reach count; a
 * count of 0 returns at once.
 */
#include "engine/base/InParallel.h"

#include "engine/base/Guarded.h"
#include "engine/base/WorkerPool.h"

#include <atomic>

namespace engine {
namespace {

// Outlives the call: pool threads that come late find nothing left to do.
struct SharedWork {
    std::function<void(std::size_t)> work;
    std::size_t count;
    std::atomic<std::size_t> next = 0;
    std::atomic<std::size_t> done = 0;

    void TakePart() {
        for (std::size_t i; (i = next++) < count;) {
            // Work that throws must still be counted as done, or the caller would wait forever.
            Guarded("Work in parallel", [&] { work(i); });
            if (++done == count) done.notify_all();
        }
    }
};

} // namespace

void InParallel(std::size_t count, std::function<void(std::size_t)> work) {
    constexpr std::size_t mostHelpers = 7;
    auto shared = std::make_shared<SharedWork>(std::move(work), count);
    for (std::size_t i = 1; i < std::min(count, mostHelpers + 1); ++i)
        RunOnPool([shared] { shared->TakePart(); });
    shared->TakePart();
    // Waiting on the value just read cannot miss a change that came in between.
    for (std::size_t done; (done = shared->done) < count;) shared->done.wait(done);
}

} // namespace engine
