#include "game/multiplayer/session/ConnectionObserver.h"

#include "engine/base/Clock.h"
#include "framework/core/logging/Log.h"

namespace Lotmark::Multiplayer {

using namespace engine;

void ConnectionObserver::SetState(State next) {
    constexpr double grace = 0.5; // seconds, so that the sync's own time runs out first
    state = next;
    timeToCallFail.reset();
    if (state == State::Initialized || state == State::Done) return;
    timeToCallFail = Clock::RealTime() + timeoutTime * (state == State::InSync ? 1 : 2) + grace;
}

void ConnectionObserver::Check() {
    if (!timeToCallFail || Clock::RealTime() < *timeToCallFail) return;
    timeToCallFail.reset();
    Nembrio::Log::Error("## ConnectionObserver on connection failed!");
    failCallback();
}

} // namespace Lotmark::Multiplayer
