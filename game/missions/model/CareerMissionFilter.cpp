/*
 * Lets a mission through only if it exists and is neither generated, multiplayer nor a time trial;
 * a null reference is refused before it is asked anything.
 */
#include "game/missions/model/CareerMissionFilter.h"

#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(IMissionFilter) {}
DESCRIBE(CareerMissionFilter) {
    c.Base<Component, IMissionFilter>();
}

bool CareerMissionFilter::IsValid(const Ref<LotmarkMission>& mission) const {
    return mission && !mission->IsGenerated() && !mission->IsMultiplayer() && !mission->IsTimeTrial();
}

} // namespace Lotmark
