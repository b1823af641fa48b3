#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Handle.h"

#include <coroutine>
#include <source_location>
#include <span>

namespace engine {

class Component;

// Where a routine stands: kept by its handles and by the scheduler.
struct RoutineState;

// What a method returns that waits across frames: `Routine Gate::Open() { co_await Seconds(2); ... }`. It
// begins when it is started. Its parameters are values and handles, because what it refers to may die while
// it waits.
class [[nodiscard]] Routine {
public:
    template <class... P>
    class Promise;

    explicit Routine(std::shared_ptr<RoutineState> state) : state(std::move(state)) {}

private:
    friend class Routines;
    std::shared_ptr<RoutineState> state;
};

// A started routine. Copies mean the same one; letting go does not stop it.
class RunningRoutine {
public:
    RunningRoutine() = default;
    explicit RunningRoutine(std::shared_ptr<RoutineState> state) : state(std::move(state)) {}

    bool IsRunning() const;
    bool IsStopped() const; // may be resumed
    bool HasEnded() const;
    void Stop();   // it keeps its place; its completion is dropped
    void Resume(); // goes on where it stood; nothing when it has ended

private:
    friend class Routines;
    std::shared_ptr<RoutineState> state;
};

// Something a routine can wait for. Always used with co_await.
class [[nodiscard]] Wait {
public:
    enum class Until { Frames, EndOfFrame, PhysicsStep, GameTime, RealTime, Condition, Routine, Answer };

    Wait(Until until, double amount) : until(until), amount(amount) {}
    Wait(Until until, Delegate<bool()> condition) : until(until), condition(std::move(condition)) {}
    explicit Wait(RunningRoutine routine) : until(Until::Routine), routine(std::move(routine)) {}

private:
    friend class Routines;
    Until until;
    double amount = 0;
    Delegate<bool()> condition;
    RunningRoutine routine;
};

inline Wait NextFrame(int frames = 1) {
    return {Wait::Until::Frames, double(frames)};
}
inline Wait EndOfFrame() {
    return {Wait::Until::EndOfFrame, 0};
}
inline Wait NextPhysicsStep() {
    return {Wait::Until::PhysicsStep, 0};
}
inline Wait Seconds(double gameSeconds) {
    return {Wait::Until::GameTime, gameSeconds};
}
inline Wait RealSeconds(double seconds) {
    return {Wait::Until::RealTime, seconds};
}

} // namespace engine
