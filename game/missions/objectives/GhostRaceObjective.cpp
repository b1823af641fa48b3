/*
 * Turns a ghost's finish into the player's failure, unless canFailMission is off or tracking has
 * ended.
 */
#include "game/missions/objectives/GhostRaceObjective.h"

namespace Lotmark {

DESCRIBE(GhostRaceObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(canFailMission);
}

void GhostRaceObjective::OnWaypointsFinished() {
    if (canFailMission && IsTracking()) FailBecause(*this, "ghost_win_race");
}

} // namespace Lotmark
