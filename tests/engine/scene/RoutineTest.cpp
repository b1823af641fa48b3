/*
 * Checks coroutines that run as routines of a component or another object: when each kind of wait
 * ends, what stops a routine, and what happens when one fails. The routines of Worker write their
 * progress into steps, and Local adds a line when a routine's memory is released. A test starts
 * routines, lets frames or seconds pass and compares the list. Two places are compared by line
 * number, so the code around __LINE__ must keep its layout.
 */
#include "engine/scene/Routines.h"
#include "tests/support/EngineTest.h"

namespace {

using namespace engine;

std::vector<std::string> steps; // what routines did, in order

struct Local { // tells when a routine lets go of its memory
    std::string name;
    explicit Local(std::string name) : name(std::move(name)) {}
    ~Local() { steps.push_back("released " + name); }
};

// Must stay exactly two lines above the call of at(), which throws because Second() passes only
// two numbers.
constexpr int throwLine = __LINE__ + 2;
int Third(const std::vector<int>& numbers) {
    return numbers.at(3);
}
int Second() {
    return Third({1, 2}) + 1;
}
int First() {
    return Second() + 1;
}

class Worker : public Component {
    DESCRIBED(Worker)

public:
    bool isReady = false;
    std::uint_least32_t waitLine = 0;

    Routine FiveWaits() {
        for (int i = 0; i < 5; ++i) {
            steps.push_back(std::to_string(i));
            // The co_await has to be on the very next line, since the listed place of the waiting
            // routine is compared with this number.
            waitLine = __LINE__ + 1;
            co_await Seconds(0.1);
        }
        steps.push_back("end");
    }
    Routine DestroyItself() {
        Local local("local");
        co_await NextFrame();
        // The body runs on after its component is destroyed, up to the next wait. Starting another
        // routine is refused by then, and at that wait the routine is released with its locals.
        DestroyNow();
        Start(FiveWaits());
        steps.push_back("still here");
        co_await NextFrame();
        steps.push_back("never");
    }
    Routine Fail() {
        co_await NextFrame();
        steps.push_back(std::to_string(First()));
    }
    Routine Follow(RunningRoutine other) {
        co_await other;
        steps.push_back("followed at " + std::to_string(Clock::FrameCount()));
    }
    // Both parameters are taken by value, so they live in the coroutine's own memory and outlast
    // the temporaries of the caller.
    Routine Log(Wait wait, std::string name) {
        std::int64_t start = Clock::FrameCount();
        co_await wait;
        steps.push_back(name + " +" + std::to_string(Clock::FrameCount() - start));
    }
    Routine Ask(Answer<int> answer) {
        // A failed answer throws here, so nothing is noted and the routine ends with a logged
        // error.
        int value = co_await answer;
        steps.push_back("got " + std::to_string(value));
    }
    Routine WholeFade() {
        // A routine can be awaited directly, without Start(); this one goes on when the inner one
        // has ended.
        co_await Log(NextFrame(), "inner");
        steps.push_back("outer");
    }
    Routine UntilReady() {
        co_await Until([this] { return isReady; });
        steps.push_back("ready");
    }
};
DESCRIBE(Worker) {
    c.Name("Tests.Worker").Base<Component>();
}

// An owner that is no component. Its long wait makes sure that the routine ends through its owner
// and not by itself.
class Service : public Described {
    DESCRIBED(Service)

public:
    Routine Work() {
        Local local("service");
        co_await Seconds(1000);
    }
};
DESCRIBE(Service) {
    c.Name("Tests.Service");
}

class RoutineTest : public EngineTest {
protected:
    Handle<Worker> worker = Create("Worker")->Add<Worker>();
};

using Steps = std::vector<std::string>;

TEST_F(RoutineTest, GoesOnWhereItWasStopped) {
    bool isComplete = false;
    RunningRoutine running = worker->Start(worker->FiveWaits(), [&] { isComplete = true; });
    // "0" is noted by Start() itself, "1" after 0.1 s and "2" after 0.2 s, so the stop falls into
    // the third wait.
    RunSeconds(0.25);
    running.Stop();
    EXPECT_TRUE(running.IsStopped());
    RunSeconds(1);
    EXPECT_EQ(steps, (Steps{"0", "1", "2"}));
    running.Resume();
    RunSeconds(1);
    EXPECT_EQ(steps, (Steps{"0", "1", "2", "3", "4", "end"}));
    EXPECT_TRUE(running.HasEnded());
    EXPECT_FALSE(isComplete); // a stop drops it
    // Resuming a routine that has ended does nothing.
    running.Resume();
    worker->Start(worker->FiveWaits(), [&] { isComplete = true; });
    RunSeconds(1);
    EXPECT_TRUE(isComplete);
}

TEST_F(RoutineTest, MayDestroyItsOwnComponent) {
    // Comes from the Start() that follows DestroyNow() inside the routine.
    Expect("cannot start on a destroyed component");
    worker->Start(worker->DestroyItself());
    RunFrames(5);
    EXPECT_EQ(steps, (Steps{"still here", "released local"}));
    EXPECT_TRUE(Routines::All().empty());
}

TEST_F(RoutineTest, AFailureEndsOnlyTheRoutineAndNamesItsPlace) {
    LogCollector log;
    RunningRoutine failing = worker->Start(worker->Fail());
    // Waiting for a routine that fails is no failure: Follow goes on in the next frame, and only
    // one line is logged.
    worker->Start(worker->Follow(failing));
    worker->Start(worker->FiveWaits());
    Expect("routine of Worker");
    RunFrames(2);
    EXPECT_TRUE(failing.HasEnded());
    // Lines may still be on their way to the collector, so they are flushed before it is read.
    FlushLog();
    std::vector<LogLine> lines = log.Take();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].place.find("RoutineTest.cpp:" + std::to_string(throwLine)), std::string::npos)
        << lines[0].place;
    RunSeconds(1);
    EXPECT_EQ(steps, (Steps{"0", "followed at 2", "1", "2", "3", "4", "end"}));
}

TEST_F(RoutineTest, EveryWaitEndsInItsFrame) {
    worker->Start(worker->Log(EndOfFrame(), "end"));
    worker->Start(worker->Log(NextFrame(), "next"));
    worker->Start(worker->Log(NextFrame(3), "three"));
    worker->Start(worker->Log(Seconds(0), "zero"));
    worker->Start(worker->Log(Seconds(0.05), "game"));
    worker->Start(worker->Log(RealSeconds(0.05), "real"));
    worker->Start(worker->Log(NextPhysicsStep(), "step"));
    Clock::SetTimeScale(0.5f);
    RunFrames(6);
    // Several waits end in the same frame; sorting makes the test independent of the order among
    // them.
    std::ranges::sort(steps);
    // A frame is 0.02 s real and 0.01 s game time here. 0.05 s therefore take 5 frames by game
    // time but 3 by real time, and a physics step of 0.02 s comes with the second frame.
    EXPECT_EQ(steps, (Steps{"end +1", "game +5", "next +1", "real +3", "step +2", "three +3", "zero +1"}));
}

TEST_F(RoutineTest, WaitsForAnswersConditionsAndOtherRoutines) {
    worker->Start(worker->Ask(Answer<int>::Given(1)));
    // An answer that is already there doesn't cost a frame.
    EXPECT_EQ(steps, Steps{"got 1"});
    Answer<int> later;
    worker->Start(worker->Ask(later));
    Expect("no luck");
    worker->Start(worker->Ask(Answer<int>::Failed("no luck")));
    later.Give(2);
    // Give() does not run the waiting routine itself; that happens in a later frame.
    EXPECT_EQ(steps, Steps{"got 1"});
    RunFrames(2);
    EXPECT_EQ(steps, (Steps{"got 1", "got 2"}));
    steps.clear();
    worker->Start(worker->WholeFade());
    worker->Start(worker->UntilReady());
    RunFrames(3);
    EXPECT_EQ(steps, (Steps{"inner +1", "outer"}));
    worker->isReady = true;
    RunFrames();
    EXPECT_EQ(steps.back(), "ready");
}

TEST_F(RoutineTest, EndsWithWhatItBelongsTo) {
    RunningRoutine running = worker->Start(worker->FiveWaits());
    // Disabling the component leaves its routines running; switching off its object ends them, and
    // new ones are then refused.
    worker->SetEnabled(false);
    EXPECT_TRUE(running.IsRunning());
    EXPECT_EQ(Routines::All().at(0).owner, "Worker");
    EXPECT_EQ(Routines::All().at(0).place.line(), worker->waitLine);
    worker->Object().SetActive(false);
    EXPECT_TRUE(running.HasEnded());
    Expect("inactive object Worker");
    worker->Start(worker->FiveWaits());
    Ref<Service> service = Make<Service>();
    Start(service->Work());
    // Drops the last reference. The waiting routine does not keep its owner alive and is released
    // with it.
    service = nullptr;
    RunFrames();
    EXPECT_EQ(steps.back(), "released service");
}

TEST_F(RoutineTest, DelayedCallsCanBeCancelled) {
    int calls = 0;
    auto call = [&] { ++calls; };
    After(0.1, call);
    After(0.1, call).Stop();
    AfterReal(0.1, call);
    Clock::SetTimeScale(0);
    RunSeconds(1);
    // With game time standing still only AfterReal has fired. The call of After comes once time
    // runs again, and the stopped one never does.
    EXPECT_EQ(calls, 1);
    Clock::SetTimeScale(1);
    RunSeconds(1);
    EXPECT_EQ(calls, 2);
}

} // namespace
