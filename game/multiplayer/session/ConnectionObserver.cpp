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
    // A room in which nobody starts the game is no room. On the way there may be several servers.
    float share = state == State::InRoom ? 0.5f : state == State::InSync ? 1 : 2;
    timeToCallFail = Clock::RealTime() + timeoutTime * share + grace;
}

void ConnectionObserver::Check() {
    if (!timeToCallFail || Clock::RealTime() < *timeToCallFail) return;
    timeToCallFail.reset();
    Nembrio::Log::Error("## ConnectionObserver on connection failed!");
    failCallback();
}

} // namespace Lotmark::Multiplayer
