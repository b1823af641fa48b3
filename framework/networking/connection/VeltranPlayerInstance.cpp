/*
 * Starts a routine on creation that looks up the owner's id from the object's VeltranView,
 * retrying once a frame until GetPlayer yields a player.
 */
#include "framework/networking/connection/VeltranPlayerInstance.h"

#include "framework/core/logging/Log.h"
#include "framework/networking/IConnection.h"
#include "framework/networking/connection/VeltranView.h"

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

DESCRIBE(VeltranPlayerInstance) {
    c.Base<Component>();
}

void VeltranPlayerInstance::OnCreated() {
    Start(FindPlayer());
}

Routine VeltranPlayerInstance::FindPlayer() {
    while (!TryToFindPlayer()) {
        Log::Info("Can't find player for player Instance!!!!", this);
        co_await EndOfFrame();
    }
    // The loop must have set player first, as the new parent is reached through its connection.
    Object().SetParent(&As<Component>(player->connection())->Object());
}

bool VeltranPlayerInstance::TryToFindPlayer() {
    if (Handle<VeltranView> view = Get<VeltranView>()) player = GetPlayer(view->ownerID());
    return bool(player);
}

} // namespace Nembrio::Networking::VeltranCore
