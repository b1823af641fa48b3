/*
 * Checks whether the player finished the loaded mission in one exact place. IsCompleted asks for
 * the mission's own objectives first, then compares the leaderboard's place with position.
 */
#include "game/multiplayer/missions/LeaderboardPositionObjective.h"

#include "framework/core/logging/Log.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(LeaderboardPositionObjectiveData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(isCompleted);
}
DESCRIBE(LeaderboardPositionObjective::Position) {
    c.VALUE(first).VALUE(second).VALUE(third).VALUE(fourth);
}
DESCRIBE(LeaderboardPositionObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(position).FIELD(scoreTextLocalKey);
}

void LeaderboardPositionObjectiveData::Reset() {
    ObjectiveData::Reset();
    isCompleted = false;
}

bool LeaderboardPositionObjective::IsCompleted() const {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    return mission && mission->AreObjectivesCompleted() && CheckPosition();
}

bool LeaderboardPositionObjective::CheckPosition() const {
    // Both count from 0, so first matches place 0. A player who isn't on the leaderboard has place
    // -1, which matches none.
    int place = MissionLeaderboard::PlaceOfLocalPlayer();
    Nembrio::Log::InfoFormat("<color=orange>index: {0}, position: {1}</color>", place, GetCompletionValue());
    return place == int(position);
}

std::string LeaderboardPositionObjective::GetCompletionValue() const {
    // The text is the enum member's name as described above, such as "second" for 1, so renaming a
    // member changes it.
    return std::string(ClassOf<Position>().FindMember(int(position))->name);
}

std::string LeaderboardPositionObjective::GetScoreValue() const {
    // Reads the place that the leaderboard last stored in the mission, while CheckPosition has it
    // worked out anew.
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    return std::to_string(mission ? mission->position : 0);
}

} // namespace Lotmark
