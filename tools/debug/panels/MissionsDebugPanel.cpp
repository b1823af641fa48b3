/*
 * Gives every mission a button, coloured by whether the mission is multiplayer. A press hands the
 * mission's key to StartMission(), which lifts the requirements, asks the debug window to go back
 * and then loads the level.
 */
#include "tools/debug/panels/MissionsDebugPanel.h"

#include "framework/core/logging/Log.h"
#include "game/common/util/DebugSwitches.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "tools/debug/window/UIDebugWindow.h"

namespace Lotmark::Performance {

using namespace engine;

DESCRIBE(MissionsDebugPanel) {
    c.Base<DebugPanel>().FIELD(singleplayerMissionColor).FIELD(multiplayerMissionColor);
}

void MissionsDebugPanel::Build(const Form& form) {
    const auto& missions = LevelsConfigHelper::GetAllMissions();
    form.Grid(int(missions.size()), 3, [&](const Form& row, int i) {
        const LotmarkMission& mission = *missions[std::size_t(i)];
        // The handler below keeps its own copy, because it runs long after the references of this
        // callback are gone.
        std::string key = mission.Identifier();
        Handle<UI::Button> button = row.Button(key, [this, key] { StartMission(key); });
        button->Object().SetName(key + "Button");
        button->Get<Graphic>()->SetColor(mission.IsMultiplayer() ? multiplayerMissionColor
                                                                 : singleplayerMissionColor);
    });
}

void MissionsDebugPanel::StartMission(const std::string& key) {
    if (key.empty()) return Nembrio::Log::Info("StartMissionButton.Open: mission identifier is empty string");
    // Set ahead of the load, so that the requirements are already ignored when the level is asked
    // for.
    DebugSwitches::ignoreMissionsRequirements = true;
    UIDebugWindow::Instance()->OnRequestBack();
    GameplayCommands::LoadLevel(key);
}

} // namespace Lotmark::Performance
