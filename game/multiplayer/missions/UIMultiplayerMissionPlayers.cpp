#include "game/multiplayer/missions/UIMultiplayerMissionPlayers.h"

#include "framework/ui/localization/Label.h"
#include "game/multiplayer/session/NetworkingPlayerExtension.h"

namespace Lotmark {

DESCRIBE(UIMultiplayerMissionPlayers) {
    c.Base<engine::Component>().FIELD(playersPanels);
}

void UIMultiplayerMissionPlayers::SetPlayers(const std::vector<RoomPlayer>& players) {
    for (std::size_t slot = 0; slot < playersPanels.size(); ++slot) {
        if (slot < players.size() && players[slot])
            playersPanels[slot]->SetTextDirectly(
                Multiplayer::NetworkingPlayerExtension::PlayerName(players[slot]));
        else
            playersPanels[slot]->SetText("missions.freeSlot");
    }
}

} // namespace Lotmark
