#pragma once

#include "framework/ui/states/State.h"

namespace Nembrio::States {

// Where the game stands before its first state and after its last.
class CoreInitState final : public State {
    DESCRIBED(CoreInitState)

public:
    static constexpr const char* Name = "CoreInit";
    CoreInitState() : State(Name) {}
    void ProcessBackRequest() override {}
};

// Where the game stands while it has no main state.
class CoreIdleState final : public State {
    DESCRIBED(CoreIdleState)

public:
    static constexpr const char* Name = "CoreIdle";
    CoreIdleState() : State(Name) {}
};

// The active state while a switch runs.
class CoreTransitionState final : public State {
    DESCRIBED(CoreTransitionState)

public:
    static constexpr const char* Name = "CoreTransition";
    CoreTransitionState() : State(Name) {}
    void ProcessBackRequest() override {}
};

} // namespace Nembrio::States
