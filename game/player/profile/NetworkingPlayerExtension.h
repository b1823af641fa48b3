#pragma once

#include "engine/base/Handle.h"
#include "game/player/profile/RoomPlayer.h"

#include <string>

namespace Lotmark::Multiplayer {

class MultiplayerCarController;

// What the game knows of a player of the room. Of no player it knows nothing: the empty text, 0 or none.
class NetworkingPlayerExtension {
public:
    static std::string PlayerName(const RoomPlayer& player);
    static std::string Medal(const RoomPlayer& player);
    static int Level(const RoomPlayer& player);
    static engine::Handle<MultiplayerCarController> Car(const RoomPlayer& player);
};

} // namespace Lotmark::Multiplayer
