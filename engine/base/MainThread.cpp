/*
 * Lets any thread hand callbacks to the main thread, which runs them in order whenever it calls
 * RunPosted. The queue is never destroyed, so posting still works during static destruction.
 */
#include "engine/base/MainThread.h"

#include "engine/base/Check.h"
#include "engine/base/Guarded.h"

#include <mutex>
#include <unistd.h>
#include <vector>

namespace engine {

namespace {

using Callbacks = std::vector<std::function<void()>>;

struct Queue {
    std::mutex lock;
    Callbacks waiting;
};

Queue& MainQueue() {
    static Queue& queue = *new Queue;
    return queue;
}

} // namespace

bool IsMainThread() {
    // On Linux the main thread's id equals the process id; each thread asks once.
    thread_local const bool isMain = gettid() == getpid();
    return isMain;
}

void Post(std::function<void()> callback) {
    Queue& queue = MainQueue();
    std::lock_guard lock(queue.lock);
    queue.waiting.push_back(std::move(callback));
}

void Run(std::function<void()> callback) {
    // On the main thread the callback runs at once, ahead of those already posted.
    if (IsMainThread())
        Guarded("Callback on the main thread", callback);
    else
        Post(std::move(callback));
}

void RunPosted() {
    Check(IsMainThread(), "only the main thread runs what was posted to it");
    Callbacks callbacks;
    {
        Queue& queue = MainQueue();
        std::lock_guard lock(queue.lock);
        // Run outside the lock, callbacks may post again; what they post waits for the next
        // RunPosted.
        callbacks.swap(queue.waiting);
    }
    for (const std::function<void()>& callback : callbacks) Guarded("Callback on the main thread", callback);
}

} // namespace engine
