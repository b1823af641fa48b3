/*
 * Describes the presentation's two bases and the four fields that a mission's window draws on,
 * colour included.
 */
#include "game/missions/model/ParkingMissionPresentation.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ParkingMissionPresentation) {
    c.Base<Nembrio::Missions::MissionPresentation, Nembrio::Missions::IObjectivePresentation>();
    c.FIELD(title).FIELD(description).FIELD(color).FIELD(countsTrafficRules);
}

} // namespace Lotmark
