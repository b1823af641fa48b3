/*
 * Describes the records of missions and their parts, field by field, to the engine's reflection.
 * They build on one another: StatusData has the status, AttemptsData adds the counts, and the
 * records of challenges and missions both extend that.
 */
#include "framework/missions/MissionData.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(MissionStatus) {
    c.VALUE(NotStarted).VALUE(Started).VALUE(Completed).VALUE(Failed);
}
DESCRIBE(ObjectiveData) {
    c.Base<Described>().FIELD(hasFailed).FIELD(completedPermanently);
}
DESCRIBE(RequirementData) {
    c.Base<Described>().FIELD(metPermanently);
}
DESCRIBE(RewardData) {
    c.Base<Described>().FIELD(acquiredPermanently);
}
DESCRIBE(MissionPresentationData) {
    c.Base<Described>().FIELD(isReadyToChange).FIELD(unlocked);
}
DESCRIBE(StatusData) {
    c.Base<Described>().FIELD(status);
}
DESCRIBE(AttemptsData) {
    c.Base<StatusData>().FIELD(completionCount).FIELD(failsCount);
}
// Adds no field: the status and both counts come from its bases.
DESCRIBE(ChallengeData) {
    c.Base<AttemptsData>();
}
DESCRIBE(MissionData) {
    c.Base<AttemptsData>().FIELD(permanentlyUnlocked).FIELD(rewardsAwaiting).FIELD(presentationData);
    c.FIELD(requirementsData).FIELD(objectivesData).FIELD(challengesData).FIELD(rewardsData);
}

} // namespace Nembrio::Missions
