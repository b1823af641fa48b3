#pragma once

#include "engine/scene/Routine.h"
#include "game/player/profile/RoomPlayer.h"

#include <unordered_set>

namespace Lotmark::Multiplayer {

class MultiplayerCarController;

// What the local player reads at the wheel about another one, below that one's name. Elsewhere it is no news
// any more when he is back.
class PlayerNews {
public:
    static void Tell(const RoomPlayer& player, const char* textKey,
                     const std::vector<std::string>& values = {});
    // Who comes, or was there already. Who is still loading, or on a mission, reads it once he is in town.
    static void Introduce(const RoomPlayer& player);
    // His car vanishes, or he opens a window that may lead him away. Says where he has gone if that was
    // before the local player's eyes, or once that one is back from a garage.
    static void OnCarGone(const MultiplayerCarController& car);

private:
    static bool CanRead();
    static engine::Routine TellOnceHeDrives(RoomPlayer player);
    static engine::Routine TellWhereHeIs(RoomPlayer player);

    inline static std::unordered_set<RoomPlayer> introduced, leaving; // of whom it will be told
};

} // namespace Lotmark::Multiplayer
