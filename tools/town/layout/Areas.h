#pragma once

#include "tools/town/layout/Site.h"

namespace town {

// What the ground of a town is used for. The areas may overlap; an earlier one covers a later one.
struct Areas {
    Areas(const Plan& plan, const Streets& streets, const std::deque<Site>& sites);

    Region openWater; // without the bridges
    Region streets;
    Region layBys;
    Region yards;
    Region verges;
    Region pavements;
    std::vector<Plan::Paving> pavings; // squares and paths, in the world

    Region water;
    Region asphalt;   // streets, lay-bys and yards: all that lies a kerb lower than the land
    Region walkable;  // by people
    Region reachable; // by cars
};

// The edge of what can be reached, or a line so far outside it.
Line EdgeOf(const Plan& plan, float outside = 0);
// The carriageway of a junction, up to its stop lines.
Region PadOf(const Junction& junction);
// From one walking strip to the other, at the end of a way.
Pose ZebraOf(const Way& way);

} // namespace town
