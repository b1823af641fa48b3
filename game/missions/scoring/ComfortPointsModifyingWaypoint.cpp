/*
 * Puts the waypoint's rules into force when it is visited for the first time, before the base
 * class handles the visit.
 */
#include "game/missions/scoring/ComfortPointsModifyingWaypoint.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ComfortPointsModifyingWaypoint) {
    c.Base<Waypoint>().FIELD(rules);
}

void ComfortPointsModifyingWaypoint::VisitWaypoint() {
    if (!IsVisited) rules.ApplyToLevel();
    Waypoint::VisitWaypoint();
}

} // namespace Lotmark
