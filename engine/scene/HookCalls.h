#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Calls hooks one at a time: a failing one is logged with its object's path and the frame goes on. Rooms with
// hooks of their own call them through here too.
class HookCalls {
public:
    template <class Call>
    static void Run(Component& component, const char* hook, Call&& call) {
        double start = isMeasuring ? Now() : 0;
        try {
            call();
        } catch (...) {
            LogFailure(component, hook);
        }
        if (isMeasuring) AddTime(component, hook, Now() - start);
    }

    // From now on the time that each class spends in each hook is summed up.
    static void Measure() { isMeasuring = true; }
    static std::string Report(); // the dearest first

private:
    static double Now();
    static void LogFailure(Component& component, const char* hook);
    static void AddTime(Component& component, const char* hook, double seconds);

    static inline bool isMeasuring = false;
};

} // namespace engine
