#pragma once

#include "engine/online/RoomClient.h"
#include "framework/ui/localization/Label.h"
#include "game/ui/visibility/UIShowElementWithConditionFullfiled.h"

namespace Lotmark::Multiplayer {

// The line of the pause menu that says how the connection stands, and offers to make it. Without a server's
// address it is hidden, and in the lessons, which are played alone. The names of the states are for testers.
class UIConnectionPanel final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(UIConnectionPanel)

public:
    using Label = engine::Handle<Nembrio::UI::Label>;

    Label playersText, connectionText, connectionDetailedText;
    engine::Handle<engine::SceneObject> connectBtn;

    // The states that it has shown, for testers.
    std::vector<engine::online::ConnectionState> history;
    std::vector<engine::online::ClientState> historyDetailed;
    bool clearHistory = false;

    void Connect();

    bool IsConditionFulfilled() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void ShowStates(const engine::online::RoomClient* client);
    void ShowPlayers(const engine::online::Room* room);

    int shownPlayers = -1; // 0: offline
};

} // namespace Lotmark::Multiplayer
