#pragma once

#include "engine/scene/Routine.h"
#include "game/player/profile/RoomPlayer.h"

namespace Lotmark::Multiplayer {

class MultiplayerCarController;

// What the local player reads at the wheel about another one, below that one's name. Elsewhere it is no news
// any more when he is back.
class PlayerNews {
public:
    static void Tell(const RoomPlayer& player, const char* textKey,
                     const std::vector<std::string>& values = {});
    static void Introduce(const RoomPlayer& player); // who comes, or was there already
    // Says where he is if his car has vanished before the local player's eyes.
    static void OnCarGone(const MultiplayerCarController& car);

private:
    static engine::Routine TellWhereHeIs(int actor);
};

} // namespace Lotmark::Multiplayer
