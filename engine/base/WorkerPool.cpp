#include "engine/base/WorkerPool.h"

#include "engine/base/Guarded.h"
#include "engine/base/MainThread.h"
#include "engine/base/SimulatedTime.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <latch>
#include <mutex>
#include <pthread.h>

namespace engine {

namespace {

void NameThisThread(const std::string& name) {
    pthread_setname_np(pthread_self(), name.substr(0, 15).c_str());
}

// The shared threads. They are started as work comes in and never end.
class Pool {
public:
    void Add(std::function<void()> work) {
        std::lock_guard lock(mutex);
        waiting.push_back(std::move(work));
        if (waiting.size() > idleCount && threadCount < maxThreadCount) {
            ++threadCount;
            std::thread([this] { Work(); }).detach();
        } else {
            added.notify_one();
        }
    }

private:
    void Work() {
        NameThisThread("Worker");
        while (true) Next()();
    }

    std::function<void()> Next() {
        std::unique_lock lock(mutex);
        ++idleCount;
        added.wait(lock, [this] { return !waiting.empty(); });
        --idleCount;
        std::function<void()> work = std::move(waiting.front());
        waiting.pop_front();
        return work;
    }

    std::mutex mutex;
    std::condition_variable added;
    std::deque<std::function<void()>> waiting;
    size_t idleCount = 0;
    size_t threadCount = 0;
    const size_t maxThreadCount = std::max(2u, std::thread::hardware_concurrency() - 1);
};

Pool& SharedPool() {
    static Pool& pool = *new Pool;
    return pool;
}

} // namespace

void RunOnPool(std::function<void()> work) {
    auto guarded = [work = std::move(work)] { Guarded("Work on a pool thread", work); };
    if (!isTimeSimulated) return SharedPool().Add(std::move(guarded));
    if (!IsMainThread()) return guarded();
    std::latch done(1);
    SharedPool().Add([&] { guarded(), done.count_down(); });
    done.wait();
}

NamedThread::NamedThread(std::string name, std::function<void(std::stop_token)> work)
    : thread([name = std::move(name), work = std::move(work)](std::stop_token stop) {
          NameThisThread(name);
          Guarded("Thread " + name, [&] { work(stop); });
      }) {}

void NamedThread::Join() {
    if (thread.joinable()) thread.join();
}

} // namespace engine
