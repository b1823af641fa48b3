/*
 * Changes the level's scored rules while the player is in a zone. Each zone keeps its own copy of
 * the level's rules, because any of them may be the last to be left. The list shared by the zones
 * tells whether the player is still in one.
 */
#include "game/missions/scoring/ComfortPointsTrigger.h"

#include "game/common/GameplayEvents.h"
#include "game/missions/model/LevelSettings.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

DESCRIBE(ScoredRules) {
    c.FIELD(crashes).FIELD(speedLimit).FIELD(blinkers).FIELD(stopSigns).FIELD(doubleLines);
    c.FIELD(noEntrySigns).FIELD(crossings);
}
DESCRIBE(ComfortPointsTrigger) {
    c.Base<TriggerObject>().FIELD(rules);
}

ScoredRules ScoredRules::OfLevel() {
    Handle<LevelSettings> level = LevelSettings::Instance();
    if (!level) return {};
    // The order must follow the fields of ScoredRules; all are bool, so a swap would compile
    // unnoticed.
    return {level->crashes,     level->speedLimit,   level->blinkers, level->stopSigns,
            level->doubleLines, level->noEntrySigns, level->crossings};
}

void ScoredRules::ApplyToLevel() const {
    Handle<LevelSettings> level = LevelSettings::Instance();
    if (!level) return;
    level->crashes = crashes;
    level->speedLimit = speedLimit;
    level->blinkers = blinkers;
    level->stopSigns = stopSigns;
    level->doubleLines = doubleLines;
    level->noEntrySigns = noEntrySigns;
    level->crossings = crossings;
    // Comes last, so that it works on the complete new set.
    level->SetComfortPoints();
}

bool ComfortPointsTrigger::IsInsideAnyTrigger() {
    return std::ranges::any_of(activeTriggers, [](const auto& zone) { return zone && zone->isInside; });
}

void ComfortPointsTrigger::OnCreated() {
    TriggerObject::OnCreated();
    activeTriggers.push_back(this);
    waitingForLevel = GameplayEvents::LevelLoaded.Add({this, &ComfortPointsTrigger::RememberLevelRules});
}

void ComfortPointsTrigger::RememberLevelRules() {
    waitingForLevel.End();
    level = LevelSettings::Instance();
    levelRules = ScoredRules::OfLevel();
}

void ComfortPointsTrigger::CallTriggerEnter(Handle<Collider>) {
    if (!level) RememberLevelRules(); // the car starts in it, or it came after the level had loaded
    isInside = true;
    // Must follow RememberLevelRules, or the zone would take its own rules for those of the level.
    rules.ApplyToLevel();
}

void ComfortPointsTrigger::VisitDropped() {
    // Cleared before the check, which would otherwise find this very zone. After entering A,
    // entering B and leaving A, the rules of B stay until B is left too.
    isInside = false;
    if (level && level->IsActive() && !IsInsideAnyTrigger()) levelRules.ApplyToLevel();
}

} // namespace Lotmark
