#pragma once

#include "engine/base/Log.h"

namespace engine {

// Runs the code of others in the middle of work that must go on: what it throws is logged with these words.
// Answers whether it threw nothing.
template <class F>
bool Guarded(std::string_view what, F&& call) {
    try {
        call();
        return true;
    } catch (...) {
        LogException(what, std::current_exception());
        return false;
    }
}

// The same for one handler, if there is one. The log has its name.
template <class... A>
void Tell(const Delegate<void(A...)>& handler, std::type_identity_t<A>... arguments) {
    try {
        if (handler) handler(arguments...);
    } catch (...) {
        LogFailedHandler(handler.Name());
    }
}

} // namespace engine
