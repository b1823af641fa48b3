#include "game/missions/start/MissionTrigger.h"

#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionTrigger) {
    c.Base<Component>().FIELD(levelName);
}

Ref<LotmarkMission> MissionTrigger::AssignedMission() const {
    return assingedMission ? assingedMission : LevelsConfigHelper::GetMission(levelName);
}

void MissionTrigger::SetAssignedMission(Ref<LotmarkMission> mission) {
    assingedMission = std::move(mission);
}

} // namespace Lotmark
