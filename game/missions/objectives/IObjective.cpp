/*
 * Notes the cause in the mission before Fail, so that whatever reacts to the failure can already
 * read it. Without a mission the objective still fails.
 */
#include "game/missions/objectives/IObjective.h"

#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;

void FailBecause(Nembrio::Missions::ObjectiveBase& objective, const char* failCase) {
    const Ref<LotmarkMission>& picked = SelectedMissionController::Mission();
    if (const Ref<LotmarkMission>& mission = picked ? picked : LevelsConfigHelper::LoadedMission())
        mission->failCase = failCase;
    objective.Fail();
}

} // namespace Lotmark
