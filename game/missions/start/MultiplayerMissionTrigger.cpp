/*
 * Opens and closes a trigger as the room changes, for missions that need a number of players.
 * OnCreated looks for a PlayerCountRequirement and listens to the room only if it finds one. What
 * it hears leads to FollowPlayers, which brings the trigger, its point and the maps into line with
 * IsOnOffer. MissionNavigationPoint asks IsOnOffer as well when a mission is unlocked.
 */
#include "game/missions/start/MultiplayerMissionTrigger.h"

#include "framework/missions/requirements/RequirementsComponent.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/missions/model/LevelSettings.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/requirements/PlayerCountRequirement.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/world/map/NavigationWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MultiplayerMissionTrigger) {
    c.Base<MissionTrigger>().FIELD(enableInTutorial);
}

bool MultiplayerMissionTrigger::DisabledByTutorial() const {
    return !enableInTutorial && !Moment::areLessonsOff && Moment::isNewPlayer;
}

void MultiplayerMissionTrigger::OnCreated() {
    MissionTrigger::OnCreated();
    navigationPoint = Get<MissionNavigationPoint>();
    // The base call may assign the mission, upon which the navigation point can switch the trigger
    // on, so this has to come after it.
    if (DisabledByTutorial()) SetTriggerEnabled(false);
    if (!AssignedMission()) return;

    auto needs = AssignedMission()->GetFirstComponent<Nembrio::Missions::RequirementsComponent>();
    if (needs) playerCountRequirement = needs->GetFirstRequirement<PlayerCountRequirement>();
    if (!playerCountRequirement) return;
    using Manager = MultiplayerMissionManager;
    Nembrio::Networking::PlayerPropertyChangedEvent.Add(
        this, [this](const auto&, const std::string& key, const auto&) {
            // Other properties of a player have no bearing on the offer and are passed over.
            if (key == Manager::MissionStartedProperty || key == Manager::MissionIdProperty) FollowPlayers();
        });
    Nembrio::Networking::PlayerDisconnectedEvent.Add(this, [this](const auto&) { FollowPlayers(); });
    Nembrio::Networking::PlayerActivityChanged.Add(this, [this](int) { FollowPlayers(); });
}

bool MultiplayerMissionTrigger::IsOnOffer() const {
    // Without a PlayerCountRequirement the offer does not depend on the room. With one, the player
    // must be online, past the lessons that close it, and Refusal must have no reason to give.
    if (!playerCountRequirement) return true;
    return !Moment::PlaysOffline() && !DisabledByTutorial() &&
           MultiplayerMissionManager::Refusal(*AssignedMission()).empty();
}

// Entering a room comes here too, because it resets the player's properties.
void MultiplayerMissionTrigger::FollowPlayers() {
    bool isOpen = IsOnOffer();
    // Events that leave the answer as it was end here, so points are added or removed only when
    // the trigger changes.
    if (isOpen == Enabled()) return;
    SetTriggerEnabled(isOpen);
    if (!navigationPoint) return;
    navigationPoint->SetKnown(isOpen);
    for (const Handle<NavigationWindow>& window : LevelSettings::NavigationWindows()) {
        if (isOpen)
            window->AddPoint(*navigationPoint);
        else
            window->RemovePoint(*navigationPoint);
    }
}

} // namespace Lotmark
