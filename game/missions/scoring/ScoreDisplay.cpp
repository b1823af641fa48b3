#include "game/missions/scoring/ScoreDisplay.h"

#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/DistanceObjective.h"
#include "game/missions/objectives/HitObjective.h"
#include "game/missions/objectives/ScoreObjective.h"
#include "game/missions/objectives/TreasureHuntObjective.h"
#include "game/missions/scoring/LoadedObjective.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ScoreDisplay) {
    c.Base<Component>().FIELD(frame).FIELD(symbol).FIELD(label);
}

void ScoreDisplay::OnCreated() {
    GameplayState::LevelLoaded.Add(this, &ScoreDisplay::FollowLevel);
    FollowLevel();
}

void ScoreDisplay::FollowLevel() {
    constexpr int metresPerStep = 10;
    reached = nullptr;
    shown = -1;
    areMetres = false;
    if (auto score = FindLoadedObjective<ScoreObjective>()) {
        required = score->requiredScore;
        reached = [mission = LevelsConfigHelper::LoadedMission()] { return mission->GetData().Score(); };
    } else if (auto hits = FindLoadedObjective<HitObjective>()) {
        required = hits->numberOfHits;
        reached = [hits] { return hits->GetData().hitsCounter; };
    } else if (auto hunt = FindLoadedObjective<TreasureHuntObjective>()) {
        required = int(hunt->treasuresToFind.size());
        reached = [hunt] { return hunt->GetData().treasuresFound; };
    } else if (auto way = FindLoadedObjective<DistanceObjective>()) {
        areMetres = true;
        required = int(way->DistanceToComplete);
        reached = [way] { return int(way->GetData().distanceCompleted) / metresPerStep * metresPerStep; };
    }
    frame->SetActive(bool(reached));
    if (reached) symbol->SetSprite(LevelsConfigHelper::LoadedMission()->Symbol());
}

void ScoreDisplay::OnFrame() {
    if (!reached) return;
    const int now = reached();
    if (std::exchange(shown, now) == now) return;
    const std::string text = Format("{0} / {1}", now, required);
    areMetres ? label->SetText("map.metres", text) : label->SetTextDirectly(text);
}

} // namespace Lotmark
