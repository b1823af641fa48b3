#pragma once

#include "engine/reflect/Describe.h"

namespace Nembrio::Worker {

// Something that a worker does when its turn comes. Execute begins the work; Success or Fail ends it, at once
// or frames later.
class Task : public engine::Described {
    DESCRIBED(Task)

public:
    enum class State : std::int32_t { Idle = 0, Running = 1, Succeeded = 2, Failed = 3, Aborted = 4 };

    State CurrentState() const { return state; }
    bool IsFinished() const { return state > State::Running; }

    virtual void Execute() { state = State::Running; }
    virtual void Abort() { state = State::Aborted; } // also when it never ran
    virtual bool IsValidTask() const { return true; }
    virtual bool WouldCancel(const Task& other) const = 0; // both together do nothing
    virtual bool IsTheSameAs(const Task& other) const = 0;

    void Success() { state = State::Succeeded; }
    void Fail() { state = State::Failed; }

private:
    State state = State::Idle;
};

} // namespace Nembrio::Worker
