#pragma once

#include "engine/base/Delegate.h"

#include <optional>

namespace Lotmark::Multiplayer {

// Gives each step of a connection attempt its time, and tells when one has run out of it.
class ConnectionObserver {
public:
    enum class State { Initialized = 0, Connecting = 1, InRoom = 2, InSync = 4, Done = 8 };

    ConnectionObserver() = default;
    ConnectionObserver(float timeoutSeconds, engine::Delegate<void()> failCallback)
        : timeoutTime(timeoutSeconds), failCallback(std::move(failCallback)) {}

    State CurrentState() const { return state; }
    void SetState(State next);
    void Check(); // each frame

private:
    float timeoutTime = 0;
    engine::Delegate<void()> failCallback;
    State state = State::Initialized;
    std::optional<double> timeToCallFail; // real time
};

} // namespace Lotmark::Multiplayer
