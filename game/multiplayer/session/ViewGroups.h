#pragma once

#include "game/player/profile/RoomPlayer.h"

#include <string>

namespace Lotmark::Multiplayer {

// Players of one view group see and touch each other. Which group one is in is a property of his.
struct ViewGroups {
    static constexpr int MenuHash = -1, LobbyHash = 0, UiHideHash = 33;

    static const std::string& ViewGroupPropertyKey();

    static int HashOf(std::string_view text); // equal on every machine; none of the above, nor -2
    static void SetViewHash(int hash);
    static void RestoreViewHash(); // the one before UiHideHash
    static void CalculateViewHash();
    static void JoinFirstViewGroup();
    static bool IsInTown(const RoomPlayer& player);    // or behind a window there
    static void TakeViewGroup(int actorID, int group); // that this player has chosen
};

} // namespace Lotmark::Multiplayer
