/*
 * Describes the parking record and its objective to the engine field by field, and clears isParked
 * whenever the record is reset.
 */
#include "game/missions/objectives/PrecisionParkingObjective.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PrecisionParkingObjectiveData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(isParked);
}
DESCRIBE(PrecisionParkingObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(scoreTextLocalKey);
}

void PrecisionParkingObjectiveData::Reset() {
    ObjectiveData::Reset();
    isParked = false;
}

} // namespace Lotmark
