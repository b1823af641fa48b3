/*
 * Compares the number of players assigned to a joint mission with the allowed range, and reports
 * it as a condition, a fraction and a localized text.
 */
#include "game/missions/requirements/PlayerCountRequirement.h"

#include "framework/missions/IMission.h"
#include "framework/ui/localization/LocalizedText.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerCountRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(minPlayers).FIELD(maxPlayers).FIELD(missionID);
}

int PlayerCountRequirement::Assigned() const {
    return MultiplayerMissionManager::PlayersAssignedForMission(
        missionID.empty() && parentMission ? parentMission->Identifier() : missionID);
}

bool PlayerCountRequirement::IsMet() const {
    int assigned = Assigned();
    // Both bounds are included: with 2 and 4, a fifth player makes it unmet again.
    return assigned >= minPlayers && assigned <= maxPlayers;
}

float PlayerCountRequirement::Progress() const {
    // Only the minimum counts here: 2 players of 4 give 0.5, and more than 4 stay at 1.
    return minPlayers > 0 ? Clamp01(float(Assigned()) / float(minPlayers)) : 1;
}

std::string PlayerCountRequirement::ProgressText() const {
    auto text = Make<Nembrio::Localization::LocalizedText>("joint.readyPlayers");
    for (int place = 0; int number : {Assigned(), minPlayers, maxPlayers})
        text->SetRawStringParameter(place++, std::to_string(number));
    return text->Value();
}

} // namespace Lotmark
