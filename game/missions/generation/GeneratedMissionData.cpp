/*
 * Lists the fields of a generated mission's record, its waypoints and their props, and checks a
 * waypoint for broken numbers.
 */
#include "game/missions/generation/GeneratedMissionData.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PropsData) {
    c.FIELD(position).FIELD(rotation).FIELD(templatePath);
}
DESCRIBE(WaypointData) {
    c.FIELD(position).FIELD(rotation).FIELD(scale).FIELD(isScalable).FIELD(props);
}
DESCRIBE(GeneratedMissionData) {
    c.Base<Described>().FIELD(missionID).FIELD(missionType).FIELD(seed);
    c.FIELD(waypointsPositions).FIELD(waypointsRotations).FIELD(waypoints).FIELD(disapearTime);
}

bool WaypointData::IsFinite() const {
    auto isPosed = [](const auto& thing) {
        // One NaN or infinite component spoils the whole sum, so a single test covers all six
        // numbers.
        return std::isfinite(thing.position.LengthSquared() + thing.rotation.LengthSquared());
    };
    return isPosed(*this) && std::isfinite(scale.LengthSquared()) && std::ranges::all_of(props, isPosed);
}

} // namespace Lotmark
