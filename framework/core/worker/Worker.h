#pragma once

#include "engine/scene/Routine.h"
#include "framework/core/worker/Semaphore.h"
#include "framework/core/worker/Task.h"

#include <deque>

namespace Nembrio::Worker {

// Does tasks one after the other, across frames. Before each it drops what would come to nothing: a task and
// the one after it that cancels it, and of equal tasks with one between them all but the last. Dropped tasks
// end as aborted.
class TaskQueue : public engine::Described {
    DESCRIBED(TaskQueue)

public:
    // Counted. A locked worker finishes its task and begins no other.
    void Lock() { semaphore.Raise(); }
    void Unlock();
    int LockDepth() const { return semaphore.Value(); }
    bool IsLocked() const { return semaphore.IsLocked(); }

    void ClearTasks(); // but not the running one

protected:
    bool Register(engine::Ref<Task> task);
    void Remove(const std::function<bool(const Task&)>& condition);

    std::deque<engine::Ref<Task>> tasks;
    engine::Ref<Task> currentTask;

private:
    void TryRunTasks();
    engine::Routine RunTasks();
    void BeginNext();
    // A task and the one after it, where the task that stands so far behind ends it.
    void DropPairs(std::size_t distance, bool (Task::*ends)(const Task&) const);
    void Drop(std::size_t first); // and the one after it

    Semaphore semaphore;
    engine::RunningRoutine running;
    bool isStarting = false;
};

// A queue for one kind of tasks.
template <class T = Task>
class Worker : public TaskQueue {
public:
    // False when the same task runs already and nothing waits, or when this very task is waiting.
    bool RegisterTask(engine::Ref<T> task) { return Register(std::move(task)); }
    void RemoveTask(const std::function<bool(const T&)>& condition) {
        Remove([&](const Task& task) { return condition(static_cast<const T&>(task)); });
    }

    const std::deque<engine::Ref<Task>>& Tasks() const { return tasks; } // those that wait
    engine::Ref<T> CurrentTask() const { return engine::As<T>(currentTask); }
};

} // namespace Nembrio::Worker
