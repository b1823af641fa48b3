#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Times.h"

namespace engine {

// Calls hooks one at a time: a failing one is logged with its object's path and the frame goes on. Rooms with
// hooks of their own call them through here too.
class HookCalls {
public:
    template <class Call>
    static void Run(Component& component, const char* hook, Call&& call) {
        Times::Stretch timed(component, hook);
        try {
            call();
        } catch (...) {
            LogFailure(component, hook);
        }
    }

private:
    static void LogFailure(Component& component, const char* hook);
};

} // namespace engine
