#pragma once

#include "engine/base/Guarded.h"

#include <vector>

namespace Nembrio {

// Callers that wait for one result. Each hears it once; who is added meanwhile waits for the next.
template <class... A>
class Callbacks {
public:
    void Add(engine::Delegate<void(A...)> callback) {
        if (callback) waiting.push_back(std::move(callback));
    }
    void Run(const A&... arguments) {
        for (const auto& callback : std::exchange(waiting, {})) {
            if (callback) engine::Guarded("a callback", [&] { callback(arguments...); });
        }
    }
    void Clear() { waiting.clear(); }

private:
    std::vector<engine::Delegate<void(A...)>> waiting;
};

} // namespace Nembrio
