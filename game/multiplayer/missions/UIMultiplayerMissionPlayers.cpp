/*
 * Hands the players of a room to a row of panels by slot. The local player's panel is moved to his
 * slot before the panels are filled, because the loop below numbers them by their order in the
 * vector.
 */
#include "game/multiplayer/missions/UIMultiplayerMissionPlayers.h"

#include "game/multiplayer/missions/OwnRow.h"
#include "game/multiplayer/windows/UISimplePlayerPanel.h"

namespace Lotmark {

DESCRIBE(UIMultiplayerMissionPlayers) {
    c.Base<engine::Component>().FIELD(playersPanels).FIELD(specialIndex).FIELD(specialMark);
}

void UIMultiplayerMissionPlayers::SetPlayers(const std::vector<RoomPlayer>& players) {
    auto own = std::ranges::find_if(players, [](const RoomPlayer& each) { return each && IsLocal(each); });
    specialMark->SetActive(own != players.end());
    if (own != players.end()) MoveOwnRow(playersPanels, specialIndex, own - players.begin());

    // Runs over the panels: with 4 panels and 2 players, slots 2 and 3 get nullptr.
    for (std::size_t slot = 0; slot < playersPanels.size(); ++slot) {
        playersPanels[slot]->slot = int(slot);
        playersPanels[slot]->SetPlayer(slot < players.size() ? players[slot] : nullptr);
    }
}

} // namespace Lotmark
