#pragma once

#include "framework/ui/windows/HudWindow.h"

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark::Multiplayer {

// A tester's window for joining and starting a joint mission by hand, and for watching the players'
// properties.
class MultiplayerMissionUI final : public Nembrio::UI::HudWindow {
    DESCRIBED(MultiplayerMissionUI)

public:
    engine::Handle<Nembrio::UI::Label> label; // its parent shows with it
    engine::Handle<Nembrio::UI::Button> startButton;
    std::string currentMission;
    std::string joinMissionLocalKey; // its place takes the mission

    bool debugOn = false;
    std::vector<engine::Handle<Nembrio::UI::Label>> debugText; // one for a player
    std::string debugProperties;                               // keys, parted by ";"
    bool printMyProperties = false;                            // fills the next in the following frame
    std::vector<std::string> playerProperties;                 // the keys that the local player has

    void RegisterMission(const std::string& missionId);
    void UpdateContent();
    void SendJoinRequest();
    void StartMission();

    void OnFrame() override;

protected:
    void OnWillShow() override;
    void OnWillHide() override;

private:
    void ShowMissionControls();
    void ListPlayers();

    std::string debugPropertiesCache;
    std::vector<std::string> properties;
    engine::Subscription watching;
};

} // namespace Lotmark::Multiplayer
