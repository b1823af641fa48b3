#pragma once

#include "engine/base/Delegate.h"
#include "engine/base/Log.h"

#include <vector>

namespace Nembrio {

// Runs the code of others in the middle of work that must go on: what it throws is logged.
template <class F>
void Guarded(const char* what, F&& call) {
    try {
        call();
    } catch (...) {
        engine::LogException(what, std::current_exception());
    }
}

// Callers that wait for one result. Each hears it once; who is added meanwhile waits for the next.
template <class... A>
class Callbacks {
public:
    void Add(engine::Delegate<void(A...)> callback) {
        if (callback) waiting.push_back(std::move(callback));
    }
    void Run(const A&... arguments) {
        for (const auto& callback : std::exchange(waiting, {})) {
            if (callback) Guarded("a callback", [&] { callback(arguments...); });
        }
    }
    void Clear() { waiting.clear(); }

private:
    std::vector<engine::Delegate<void(A...)>> waiting;
};

} // namespace Nembrio
