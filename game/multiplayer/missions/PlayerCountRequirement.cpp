/*
 * Counts the players assigned to the parent mission and is met from minPlayers on: with 2, one
 * player is too few. Without a parent mission it is not met.
 */
#include "game/multiplayer/missions/PlayerCountRequirement.h"

#include "framework/missions/IMission.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerCountRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(minPlayers).FIELD(maxPlayers);
}

bool PlayerCountRequirement::IsMet() const {
    return parentMission &&
           MultiplayerMissionManager::PlayersAssignedForMission(parentMission->Identifier()) >= minPlayers;
}

} // namespace Lotmark
