#include "game/missions/start/MultiplayerMissionTrigger.h"

#include "framework/missions/requirements/RequirementsComponent.h"
#include "framework/networking/Networking.h"
#include "game/flow/levels/LevelSettings.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/missions/PlayerCountRequirement.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/world/map/NavigationWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MultiplayerMissionTrigger) {
    c.Base<MissionTrigger>().FIELD(enableInTutorial);
}

bool MultiplayerMissionTrigger::DisabledByTutorial() const {
    return !enableInTutorial && !TutorialsHandler::tutorialsDisabledByUser() &&
           TutorialsHandler::lobbyTutorialInProgress();
}

void MultiplayerMissionTrigger::OnCreated() {
    MissionTrigger::OnCreated();
    navigationPoint = Get<MissionNavigationPoint>();
    if (DisabledByTutorial()) SetTriggerEnabled(false);
    if (!AssignedMission()) return;

    auto needs = AssignedMission()->GetFirstComponent<Nembrio::Missions::RequirementsComponent>();
    if (needs) playerCountRequirement = needs->GetFirstRequirement<PlayerCountRequirement>();
    if (!playerCountRequirement) return;
    Nembrio::Networking::PlayerPropertyChangedEvent.Add(
        this, [this](const auto&, const std::string& key, const auto&) {
            if (key == MultiplayerMissionManager::MissionStartedKey) FollowPlayers();
        });
}

void MultiplayerMissionTrigger::FollowPlayers() {
    const std::string& id = AssignedMission()->Identifier();
    bool isOpen =
        !MultiplayerMissionManager::IsMissionStarted(id) && !DisabledByTutorial() &&
        MultiplayerMissionManager::PlayersAssignedForMission(id) < playerCountRequirement->maxPlayers;
    SetTriggerEnabled(isOpen);
    if (!navigationPoint) return;
    for (const Handle<NavigationWindow>& window : LevelSettings::NavigationWindows()) {
        if (isOpen)
            window->AddPoint(*navigationPoint);
        else
            window->RemovePoint(*navigationPoint);
    }
}

} // namespace Lotmark
