#include "game/missions/scoring/ScoreDisplay.h"

#include "framework/ui/localization/Label.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/ScoreObjective.h"
#include "game/missions/scoring/LoadedObjective.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ScoreDisplay) {
    c.Base<Component>().FIELD(frame).FIELD(label);
}

void ScoreDisplay::OnCreated() {
    GameplayState::LevelLoaded.Add(this, &ScoreDisplay::FollowLevel);
    FollowLevel();
}

void ScoreDisplay::FollowLevel() {
    scoring.End();
    Ref<ScoreObjective> goal = FindLoadedObjective<ScoreObjective>();
    frame->SetActive(goal != nullptr);
    if (!goal) return;
    requiredScore = goal->requiredScore;
    missionData = &LevelsConfigHelper::lastLoadedMission->GetData();
    scoring = missionData->ScoreChanged.Add({this, &ScoreDisplay::Show});
    Show();
}

void ScoreDisplay::Show() {
    label->SetTextDirectly(Format("{0} / {1}", missionData->Score(), requiredScore));
}

} // namespace Lotmark
