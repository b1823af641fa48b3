/*
 * Lets a tester choose a mission, ask for a slot in it, send the order to start it, and read
 * chosen player properties as rows of text. RegisterMission sets the mission on which the
 * controls, the request and the start message depend. OnFrame turns the edited key string into a
 * list of keys, and ListPlayers prints their values when that string changes or when the event to
 * which OnWillShow subscribes names one of them.
 */
#include "game/multiplayer/missions/MultiplayerMissionUI.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/online/RoomClient.h"
#include "framework/networking/Networking.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/RoomMessages.h"
#include "game/multiplayer/session/ViewGroups.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerMissionUI) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(label).FIELD(startButton).FIELD(currentMission);
    c.FIELD(joinMissionLocalKey).FIELD(debugOn).FIELD(debugText).FIELD(debugProperties);
    c.FIELD(printMyProperties).FIELD(playerProperties);
    c.METHOD(RegisterMission).METHOD(UpdateContent).METHOD(SendJoinRequest).METHOD(StartMission);
}

void MultiplayerMissionUI::OnWillShow() {
    HudWindow::OnWillShow();
    ShowMissionControls();
    // Filled only when no keys were entered. OnFrame then sees that the string differs from its
    // cache, splits it and draws the rows.
    if (debugProperties.empty()) debugProperties = ViewGroups::ViewGroupPropertyKey();
    watching = Networking::PlayerPropertyChangedEvent.Add(
        {this, [this](const auto&, const std::string& key, const auto&) {
             if (std::ranges::count(properties, key) > 0) ListPlayers();
         }});
}

void MultiplayerMissionUI::OnWillHide() {
    // Ended before the base hides the window, so that no later property change redraws it.
    watching.End();
    HudWindow::OnWillHide();
}

void MultiplayerMissionUI::ShowMissionControls() {
    label->Object().Parent()->SetActive(!currentMission.empty());
    startButton->Object().SetActive(!currentMission.empty());
}

void MultiplayerMissionUI::RegisterMission(const std::string& missionId) {
    currentMission = missionId;
    ShowMissionControls();
    label->SetText(joinMissionLocalKey, missionId);
    UpdateContent();
}

void MultiplayerMissionUI::UpdateContent() {
    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(currentMission);
    // An unknown mission gives no object and turns the button off. The state is worked out at the
    // call, so a mission that unlocks afterwards needs another one.
    startButton->SetInteractable(mission && mission->IsUnlocked() && mission->CanBeStarted());
}

void MultiplayerMissionUI::SendJoinRequest() {
    if (!currentMission.empty()) MultiplayerMissionManager::AskToJoin(currentMission);
}

void MultiplayerMissionUI::StartMission() {
    // Checks only that a mission is chosen; whether it is unlocked is judged in UpdateContent, for
    // the button.
    if (currentMission.empty()) return;
    Networking::SendMessage(Networking::NetworkTargets::All, true,
                            MultiplayerMessageType::StartMissionMessage, currentMission);
}

void MultiplayerMissionUI::OnFrame() {
    // Splitting waits for a change of the string: "MissionID;MissionHits" becomes two keys once,
    // and not again in each frame.
    if (debugProperties != debugPropertiesCache) {
        debugPropertiesCache = debugProperties;
        properties.clear();
        for (const auto& name : Split(debugProperties, ";")) properties.emplace_back(name);
        ListPlayers();
    }
    // The exchange comes first, so the request is used up even when there is no local player, and
    // one tick of the flag fills the list at most once.
    if (!std::exchange(printMyProperties, false) || !Networking::myPlayer()) return;
    playerProperties.clear();
    for (const auto& [key, value] : *Networking::Client()->Current()->PropertiesOf(Networking::myID()))
        playerProperties.push_back(key);
}

void MultiplayerMissionUI::ListPlayers() {
    if (!debugOn) return;
    const Networking::PlayerList& players = Networking::players();
    // Goes through the labels and not the players: with two players and four labels the last two
    // get empty lines, which wipes the text of those who left. Players beyond the last label are
    // not shown.
    for (std::size_t i = 0; i < debugText.size(); ++i) {
        std::string line = i < players.size() ? Format("[{0}] ", players[i]->actorID()) : "";
        for (const std::string& name : properties) {
            Networking::Value value =
                i < players.size() ? players[i]->GetPlayerProperty(name) : Networking::Value();
            if (!value.IsNone()) line += Format("{0}: {1}", name, RoomMessages::GetPropertyString(value));
        }
        debugText[i]->SetRich(false);
        debugText[i]->SetTextDirectly(line);
    }
}

} // namespace Lotmark::Multiplayer
