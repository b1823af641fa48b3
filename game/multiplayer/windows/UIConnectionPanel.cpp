/*
 * Follows the connection frame by frame and rewrites a text only when its value has changed.
 * OnFrame picks the client, then ShowStates records its states in the histories and ShowPlayers
 * gives the number of players. The last entry of a history doubles as the memory of what the label
 * shows.
 */
#include "game/multiplayer/windows/UIConnectionPanel.h"

#include "game/common/Moment.h"
#include "game/common/util/DebugSwitches.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(UIConnectionPanel) {
    c.Base<UIShowElementWithConditionFullfiled>();
    c.FIELD(playersText).FIELD(connectionText).FIELD(connectionDetailedText).FIELD(connectBtn);
    c.FIELD(clearHistory).METHOD(Connect);
}

// One button serves both cases: a standing connection is prepared for reconnecting, a missing one
// is made.
void UIConnectionPanel::Connect() {
    if (MultiplayerModule::IsConnected())
        MultiplayerModule::PrepareReconnecting();
    else
        MultiplayerModule::Connect();
}

bool UIConnectionPanel::IsConditionFulfilled() {
    return MultiplayerModule::HasAddress() && !Moment::IsLesson();
}

void UIConnectionPanel::OnEnabled() {
    for (const Label& state : {connectionText, connectionDetailedText})
        state->Object().SetActive(DebugSwitches::isDebugRun);
    // Fills the texts and histories before the base class's OnEnabled runs.
    OnFrame();
    UIShowElementWithConditionFullfiled::OnEnabled();
}

void UIConnectionPanel::OnFrame() {
    // When he plays offline the client is ignored, whatever its state, so the panel reports a
    // disconnected player without a room.
    const online::RoomClient* client = Moment::PlaysOffline() ? nullptr : Nembrio::Networking::Client();
    // Clearing has to come before ShowStates, which then enters the current state again. So the
    // histories are never empty when back() is read below.
    if (std::exchange(clearHistory, false)) {
        history.clear();
        historyDetailed.clear();
    }
    ShowStates(client);
    ShowPlayers(client ? client->Current() : nullptr);
    connectBtn->SetActive(history.back() == online::ConnectionState::Disconnected);
}

void UIConnectionPanel::ShowStates(const online::RoomClient* client) {
    auto show = [](const Label& label, auto& shown, auto state) {
        // A state that lasts for many frames is entered once; a return to an earlier state is a
        // new entry.
        if (!shown.empty() && shown.back() == state) return;
        shown.push_back(state);
        label->SetTextDirectly(NameOf(state));
    };
    show(connectionText, history, client ? client->State() : online::ConnectionState::Disconnected);
    show(connectionDetailedText, historyDetailed,
         client ? client->DetailedState() : online::ClientState::Disconnected);
}

void UIConnectionPanel::ShowPlayers(const online::Room* room) {
    int players = room ? room->ActivePlayers() : 0;
    // The initial -1 matches no count, so the first call always writes a text.
    if (std::exchange(shownPlayers, players) == players) return;
    if (room)
        playersText->SetText("room.players", std::to_string(players), std::to_string(room->capacity));
    else
        playersText->SetText("room.offline");
}

} // namespace Lotmark::Multiplayer
