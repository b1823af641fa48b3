/*
 * Runs queued tasks one at a time in a routine that looks once per frame whether the current one
 * has finished. Register starts the routine if none runs, and Unlock does so when the last lock
 * goes. Before each task BeginNext thins the queue. Tasks taken out are aborted only after they
 * have left it, so an Abort may change the queue.
 */
#include "framework/core/worker/Worker.h"

#include "engine/base/Guarded.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::Worker {

using namespace engine;

DESCRIBE(Task) {
    c.Base<Described>();
}
DESCRIBE(TaskQueue) {
    c.Base<Described>();
}

namespace {

void AbortUnrun(const Ref<Task>& task) {
    Guarded("A task that was aborted", [&] { task->Abort(); });
}

} // namespace

void TaskQueue::Unlock() {
    bool wasLocked = IsLocked();
    semaphore.Release();
    if (wasLocked && !IsLocked()) TryRunTasks();
}

bool TaskQueue::Register(Ref<Task> task) {
    if (currentTask && tasks.empty() && currentTask->IsTheSameAs(*task)) return false;
    if (std::ranges::find(tasks, task) != tasks.end()) {
        Log::Error("Task already registered!");
        return false;
    }
    tasks.push_back(std::move(task));
    TryRunTasks();
    return true;
}

void TaskQueue::Remove(const std::function<bool(const Task&)>& condition) {
    std::vector<Ref<Task>> removed;
    std::erase_if(tasks, [&](const Ref<Task>& task) {
        if (!condition(*task)) return false;
        removed.push_back(task);
        return true;
    });
    std::ranges::for_each(removed, AbortUnrun);
}

void TaskQueue::ClearTasks() {
    Remove([](const Task&) { return true; });
}

void TaskQueue::TryRunTasks() {
    if (IsLocked() || isStarting || running.IsRunning()) return;
    // running is set only after Start returns; until then this flag keeps a second routine from
    // starting.
    isStarting = true; // the first task runs at once and may register another
    running = engine::Start(RunTasks());
    isStarting = false;
}

Routine TaskQueue::RunTasks() {
    while (!tasks.empty()) {
        while (IsLocked()) co_await NextFrame();
        BeginNext();
        while (currentTask && !currentTask->IsFinished()) co_await NextFrame();
        currentTask = nullptr;
    }
}

void TaskQueue::BeginNext() {
    DropPairs(1, &Task::WouldCancel);
    // The later of two equal tasks stays: A, B, A becomes A.
    DropPairs(2, &Task::IsTheSameAs);
    // The thinning may have emptied the queue.
    if (tasks.empty()) return;
    currentTask = tasks.front();
    tasks.pop_front();
    Ref<Task> task = currentTask;
    bool hasRun =
        Guarded("A task of a worker", [&] { task->IsValidTask() ? task->Execute() : task->Abort(); });
    // Without this a task whose Execute threw would stay Running, and RunTasks would wait for it
    // forever.
    if (!hasRun) task->Fail();
}

void TaskQueue::DropPairs(std::size_t distance, bool (Task::*ends)(const Task&) const) {
    for (std::size_t i = 0; i + distance < tasks.size();) {
        if (!((*tasks[i + distance]).*ends)(*tasks[i])) {
            ++i;
            continue;
        }
        Drop(i);
        // New neighbours have met, so the search begins again. With A, B, a task that cancels B
        // and one that cancels A, the middle pair goes first and then the outer one.
        i = 0;
    }
}

void TaskQueue::Drop(std::size_t first) {
    Ref<Task> dropped[] = {tasks[first], tasks[first + 1]};
    tasks.erase(tasks.begin() + first, tasks.begin() + first + 2);
    std::ranges::for_each(dropped, AbortUnrun);
}

} // namespace Nembrio::Worker
