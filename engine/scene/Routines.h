#pragma once

#include "engine/scene/Routine.h"

#include <string>
#include <vector>

namespace engine {

class Component;

// Resumes routines when what they wait for has come.
class Routines {
public:
    // With an owner it ends when that component is destroyed or its object goes inactive.
    static RunningRoutine Start(Routine routine, Component* owner, Delegate<void()> completed);
    static void EndAllOf(Component& owner);
    static void StopAllOf(Component& owner);

    // The places of the frame at which routines go on.
    static void ResumeForStep();
    static void ResumeForFrame();
    static void ResumeForEndOfFrame();

    struct Info {
        std::string owner; // "Town/Gate", or empty
        bool isStopped;
        std::source_location place; // where it waits
    };
    static std::vector<Info> All();

private:
    friend class RunningRoutine;
    friend class internal::RoutinePromise;
    friend struct RoutineState;
    class Queue;
    class Timers;
    struct Queues;
    struct Waiting;

    static Queues& TheQueues();
    static Waiting NewWait(RoutineState& state);
    static void Begin(RoutineState& state, Wait wait);
    static void Continue(const Waiting& waiting);
    static void Execute(RoutineState& state);
    static void End(RoutineState& state);
    static void Leave(RoutineState& state);
    static void EndOrphans();
};

} // namespace engine
