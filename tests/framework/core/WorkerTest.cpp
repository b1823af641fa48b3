/*
 * Runs small named tasks through a worker and checks which of them are executed, dropped or left
 * waiting. Tasks registered while the worker is locked pile up, which lets a test build a queue
 * before anything starts. An executed task adds its name to a static list, and the tests compare
 * that list and the states of the tasks with what they expect.
 */
#include "framework/core/worker/Worker.h"

#include "tests/support/EngineTest.h"

namespace Nembrio::Worker {

namespace {

// Shows or hides a window: "+map" cancels "-map".
class ShowTask final : public Task {
    DESCRIBED(ShowTask)

public:
    ShowTask() = default;
    explicit ShowTask(std::string what) : what(std::move(what)) {}

    void Execute() override {
        Task::Execute();
        // Recorded before the throw and before the end of the task, so failed and unfinished tasks
        // are listed too.
        done.push_back(what);
        if (what == "+broken") throw std::runtime_error("no such window");
        if (next) queue->RegisterTask(next);
        // "+slow" stays the current task until a test calls Success itself, which keeps the worker
        // busy for as long as needed.
        if (what != "+slow") Success();
    }
    bool WouldCancel(const Task& other) const override {
        // The cast relies on the worker holding only tasks of this type. Names need at least one
        // character, since substr(1) throws on an empty string.
        const std::string& others = static_cast<const ShowTask&>(other).what;
        return what != others && what.substr(1) == others.substr(1);
    }
    bool IsTheSameAs(const Task& other) const override {
        return what == static_cast<const ShowTask&>(other).what;
    }

    std::string what;
    engine::Ref<ShowTask> next; // registered while this one runs
    // Not owned. It must be set whenever next is, because Execute uses it unchecked.
    Worker<ShowTask>* queue = nullptr;
    inline static std::vector<std::string> done;
};
DESCRIBE(ShowTask) {
    c.Base<Task>();
}

using Names = std::vector<std::string>;
using State = Task::State;

class WorkerTest : public engine::EngineTest {
protected:
    engine::Ref<ShowTask> Add(const std::string& what) {
        auto task = engine::Make<ShowTask>(what);
        EXPECT_TRUE(worker.RegisterTask(task));
        return task;
    }
    Worker<ShowTask> worker;
};

TEST_F(WorkerTest, DropsWhatARepetitionMakesPointless) {
    worker.Lock();
    // The second "+map" makes both the first one and the "+shop" between them pointless, so one of
    // three tasks runs.
    auto a = Add("+map"), b = Add("+shop"), again = Add("+map");
    worker.Unlock();
    RunFrames(3);
    EXPECT_EQ(ShowTask::done, Names{"+map"});
    EXPECT_EQ(a->CurrentState(), State::Aborted);
    EXPECT_EQ(b->CurrentState(), State::Aborted);
    EXPECT_EQ(again->CurrentState(), State::Succeeded);
}

TEST_F(WorkerTest, DropsPairsThatCancelEachOther) {
    worker.Lock();
    auto show = Add("+map"), hide = Add("-map");
    Add("+shop");
    worker.Unlock();
    RunFrames(3);
    EXPECT_EQ(ShowTask::done, Names{"+shop"});
    EXPECT_EQ(show->CurrentState(), State::Aborted);
    EXPECT_EQ(hide->CurrentState(), State::Aborted);
}

TEST_F(WorkerTest, GoesOnAfterAFailedTask) {
    worker.Lock();
    auto broken = Add("+broken");
    auto next = Add("+map");
    Expect("no such window");
    worker.Unlock();
    RunFrames(3);
    EXPECT_EQ(broken->CurrentState(), State::Failed);
    EXPECT_EQ(next->CurrentState(), State::Succeeded);
    // The queue is empty and unlocked by now, so the task runs inside the registration and has
    // succeeded without another frame.
    EXPECT_EQ(Add("+shop")->CurrentState(), State::Succeeded);
}

TEST_F(WorkerTest, RunsOneTaskAtATime) {
    auto slow = Add("+slow");
    EXPECT_EQ(worker.CurrentTask(), slow);
    EXPECT_FALSE(worker.RegisterTask(engine::Make<ShowTask>("+slow"))); // it runs already
    // Unlike the refused "+slow", this one differs from the running task and is queued behind it.
    auto next = Add("+map");
    Expect("Task already registered!");
    EXPECT_FALSE(worker.RegisterTask(next));
    auto removed = Add("+shop");
    worker.RemoveTask([](const ShowTask& task) { return task.what == "+shop"; });
    EXPECT_EQ(removed->CurrentState(), State::Aborted);
    // The lock doesn't keep the running task from finishing. It only holds back the next one,
    // which is still idle after three frames.
    worker.Lock();
    slow->Success();
    RunFrames(3);
    EXPECT_EQ(next->CurrentState(), State::Idle);
    worker.Unlock();
    RunFrames(2);
    EXPECT_EQ(ShowTask::done, (Names{"+slow", "+map"}));
}

TEST_F(WorkerTest, TaskMayRegisterAnother) {
    auto first = engine::Make<ShowTask>("+slow"), second = engine::Make<ShowTask>("+map");
    first->next = second;
    first->queue = &worker;
    worker.RegisterTask(first);
    RunFrames(3);
    // Registering from inside Execute only queues the task: it waits for the end of the first
    // instead of running nested in it.
    EXPECT_EQ(second->CurrentState(), State::Idle);
    first->Success();
    RunFrames(3);
    EXPECT_EQ(second->CurrentState(), State::Succeeded);
}

TEST(SemaphoreTest, TellsOfTheFirstLockAndTheLastRelease) {
    Semaphore semaphore;
    int locked = 0, unlocked = 0;
    auto a = semaphore.Locked.Add([&] { ++locked; });
    auto b = semaphore.Unlocked.Add([&] { ++unlocked; });
    semaphore.Raise();
    semaphore.Raise();
    semaphore.Release();
    // Two raises count as one lock, and the first of two releases doesn't unlock yet.
    EXPECT_EQ(std::pair(locked, unlocked), std::pair(1, 0));
    semaphore.Release();
    semaphore.Release(); // reported only
    EXPECT_EQ(std::pair(locked, unlocked), std::pair(1, 1));
    EXPECT_TRUE(semaphore.IsUnlocked());
}

} // namespace

} // namespace Nembrio::Worker
