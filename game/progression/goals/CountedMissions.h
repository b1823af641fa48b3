/*
 * Small predicates on a mission, in the form that Goal::CountMissions takes as a function pointer.
 */
#pragma once

#include "game/missions/model/LotmarkMission.h"

// Which finished missions count towards a goal.
namespace Lotmark::CountedMissions {

inline bool Won(const LotmarkMission& mission) {
    return mission.AreObjectivesCompleted();
}
// A lost mission counts as played unless the player gave it up, so quitting early brings no
// progress.
inline bool Played(const LotmarkMission& mission) {
    return Won(mission) || (mission.IsFailed() && !mission.HasGivenUp());
}
inline bool WonQuickJob(const LotmarkMission& mission) {
    return Won(mission) && mission.IsGenerated() && !mission.IsMultiplayer();
}
inline bool WonTogether(const LotmarkMission& mission) {
    return Won(mission) && mission.IsMultiplayer();
}
inline bool PlayedTogether(const LotmarkMission& mission) {
    return Played(mission) && mission.IsMultiplayer();
}

} // namespace Lotmark::CountedMissions
