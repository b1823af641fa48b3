/*
 * Polls the loaded mission's count at each frame and rewrites the label only when the number has
 * changed.
 */
#include "game/missions/scoring/ScoreDisplay.h"

#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ScoreDisplay) {
    c.Base<Component>().FIELD(frame).FIELD(symbol).FIELD(label);
}

void ScoreDisplay::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, &ScoreDisplay::FollowLevel);
    // The level may have loaded before this component was created, and its event would then be
    // missed.
    FollowLevel();
}

void ScoreDisplay::FollowLevel() {
    goal = CountedGoal::OfLoadedMission();
    // Differs from a count of 0, so the first frame already writes the text.
    shown = -1;
    frame->SetActive(bool(goal.reached));
    // A count implies a loaded mission, since its objective was found through one.
    if (goal.reached) symbol->SetSprite(LevelsConfigHelper::LoadedMission()->Symbol());
}

void ScoreDisplay::OnFrame() {
    if (!goal.reached) return;
    const int now = goal.reached();
    if (std::exchange(shown, now) != now) label->SetText(goal.caption, goal.Numbers());
}

} // namespace Lotmark
