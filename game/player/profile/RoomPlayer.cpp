/*
 * Tells whether a profile is the local player's: null, or his own actor id.
 */
#include "game/player/profile/RoomPlayer.h"

#include "framework/networking/IPlayer.h"
#include "framework/networking/Networking.h"

namespace Lotmark {

bool IsLocal(const RoomPlayer& player) {
    return !player || player->actorID() == Nembrio::Networking::myID();
}

} // namespace Lotmark
