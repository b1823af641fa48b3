#include "game/missions/scoring/ScoreDisplay.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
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
    GameplayEvents::LevelLoaded.Add(this, &ScoreDisplay::FollowLevel);
    FollowLevel();
}

void ScoreDisplay::FollowLevel() {
    constexpr int metresPerStep = 10;
    reached = nullptr;
    shown = -1;
    auto nameCounted = [this](const std::string& own, const char* usual) {
        caption = own.empty() ? usual : own;
    };
    if (auto score = FindLoadedObjective<ScoreObjective>()) {
        nameCounted(score->scoreTextLocalKey, "counted.done");
        required = score->requiredScore;
        reached = [mission = LevelsConfigHelper::LoadedMission()] { return mission->GetData().Score(); };
    } else if (auto hits = FindLoadedObjective<HitObjective>()) {
        nameCounted(hits->scoreTextLocalKey, "counted.hits");
        required = hits->numberOfHits;
        reached = [hits] { return hits->GetData().hitsCounter; };
    } else if (auto hunt = FindLoadedObjective<TreasureHuntObjective>()) {
        nameCounted("", "counted.found");
        required = int(hunt->treasuresToFind.size());
        reached = [hunt] { return hunt->GetData().treasuresFound; };
    } else if (auto way = FindLoadedObjective<DistanceObjective>()) {
        nameCounted(way->scoreTextLocalKey, "counted.metres");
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
    label->SetText(caption, Format("{0} / {1}", now, required));
}

} // namespace Lotmark
