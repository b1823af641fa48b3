/*
 * Runs an action at once or, without a connection, a single time at the next PlayerConnectedEvent.
 */
#include "game/progression/crates/OnceConnected.h"

#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"

namespace Lotmark {

void OnceConnected::Do(engine::Delegate<void()> action) {
    namespace Networking = Nembrio::Networking;
    // Any state but NotConnected will do, and the action has then run before Do returns.
    if (Networking::connectionState() != Networking::ConnectionStatus::NotConnected) return action();
    Nembrio::Log::Info("client disconnected, waiting to connect before spawning boxes");
    waiting = Networking::PlayerConnectedEvent.Add([this, action](const engine::Ref<Networking::IPlayer>&) {
        engine::Delegate<void()> due = action; // this handler ends with its subscription
        waiting.End();
        due();
    });
}

} // namespace Lotmark
