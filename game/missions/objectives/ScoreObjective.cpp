#include "game/missions/objectives/ScoreObjective.h"

#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ScoreObjectiveData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(score);
}
DESCRIBE(ScoreObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(requiredScore).FIELD(scoreTextLocalKey);
}

// Left completed from the last run, it would never tell of reaching the score with one step.
void ScoreObjective::Reset() {
    data->score = 0;
    WithRecord::Reset();
}

void ScoreObjective::TrackingStarts() {
    data->score = 0;
    Handle<LotmarkMissionData> record = &LevelsConfigHelper::LoadedMission()->GetData();
    auto follow = [this, record] {
        data->score = record->Score();
        Update();
    };
    scoring = record->ScoreChanged.Add({this, follow});
}

} // namespace Lotmark
