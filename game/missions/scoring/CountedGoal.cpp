/*
 * Picks what the loaded mission counts and how to read it. The order of the searches is the
 * priority: score, hits, treasures, then distance, and the first objective found decides. The
 * returned function captures its source and reads it anew at each call, so a caller can poll it.
 */
#include "game/missions/scoring/CountedGoal.h"

#include "engine/base/Format.h"
#include "game/missions/objectives/DistanceObjective.h"
#include "game/missions/objectives/HitObjective.h"
#include "game/missions/objectives/ScoreObjective.h"
#include "game/missions/objectives/TreasureHuntObjective.h"
#include "game/missions/scoring/LoadedObjective.h"

namespace Lotmark {

using namespace engine;

CountedGoal CountedGoal::OfLoadedMission() {
    constexpr int metresPerStep = 10;
    auto captionOr = [](const std::string& own, const char* usual) { return own.empty() ? usual : own; };
    if (auto score = FindLoadedObjective<ScoreObjective>())
        return {captionOr(score->scoreTextLocalKey, "counted.done"),
                [mission = LevelsConfigHelper::LoadedMission()] { return mission->GetData().Score(); },
                score->requiredScore};
    if (auto hits = FindLoadedObjective<HitObjective>())
        return {captionOr(hits->scoreTextLocalKey, "counted.hits"),
                [hits] { return hits->GetData().hitsCounter; }, hits->numberOfHits};
    if (auto hunt = FindLoadedObjective<TreasureHuntObjective>())
        return {"counted.found", [hunt] { return hunt->GetData().treasuresFound; },
                int(hunt->treasuresToFind.size())};
    // Integer division rounds the metres down to tens: 57.8 becomes 57, then 5, then 50.
    if (auto way = FindLoadedObjective<DistanceObjective>())
        return {captionOr(way->scoreTextLocalKey, "counted.metres"),
                [way] { return int(way->GetData().distanceCompleted) / metresPerStep * metresPerStep; },
                int(way->DistanceToComplete)};
    // The empty function is the sign that nothing is counted.
    return {};
}

std::string CountedGoal::Numbers() const {
    // Calls reached without a test, so it may be used only when that is set; an empty
    // std::function throws.
    return Format("{0} / {1}", reached(), required);
}

} // namespace Lotmark
