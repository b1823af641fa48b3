#pragma once

#include "game/missions/scoring/ComfortPointsTrigger.h"
#include "game/missions/waypoints/Waypoint.h"

namespace Lotmark {

// A waypoint from which on other rules are scored.
class ComfortPointsModifyingWaypoint final : public Waypoint {
    DESCRIBED(ComfortPointsModifyingWaypoint)

public:
    ScoredRules rules;

    void VisitWaypoint() override;
};

} // namespace Lotmark
