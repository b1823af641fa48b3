/*
 * Builds the scoring rules at the first use and switches them to suit a level. Find, and through
 * it the Instance of each rule, goes by All, so whichever call comes first makes the list, binds
 * the rules to one shared configuration and subscribes them to its external updates. Apply then
 * sets them one by one from the level's flags.
 */
#include "game/missions/scoring/ComfortRules.h"

#include "framework/core/Core.h"
#include "game/missions/model/LevelSettings.h"
#include "game/missions/scoring/DrivingRules.h"
#include "game/missions/scoring/JunctionRules.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

DESCRIBE(ComfortRules) {
    c.Base<Nembrio::CoreService>();
}

const std::vector<Ref<BasePoints>>& ComfortRules::All() {
    std::vector<Ref<BasePoints>>& rules = Core::GetService<ComfortRules>()->rules;
    if (!rules.empty()) return rules;
    // Filled before the binding, so a lookup made during Bind finds this list instead of building
    // another. A new rule has to be added here, or Find cannot return it.
    rules = {Make<CrashPoints>(),       Make<SpeedPoints>(),         Make<SignStopPoints>(),
             Make<SignNoEntryPoints>(), Make<DoubleLinePoints>(),    Make<BlinkerPoints>(),
             Make<CrossingPoints>(),    Make<PedestrianHitPoints>(), Make<PointsRegeneration>()};
    Ref<ComfortPointsConfig> config = ComfortPointsConfig::Get();
    if (!config) config = Make<ComfortPointsConfig>();
    for (const Ref<BasePoints>& rule : rules) rule->Bind(config);
    // The lambda refers to the service's own vector, which is why Deinitialize ends this
    // subscription before it clears the rules.
    Core::GetService<ComfortRules>()->updates = config->UpdatedExternally.Add([&rules] {
        for (const Ref<BasePoints>& rule : rules) rule->TakeSettings();
    });
    return rules;
}

BasePoints& ComfortRules::Find(const Class& type) {
    // Compares the exact class; a derived one does not match.
    return **std::ranges::find_if(All(),
                                  [&](const Ref<BasePoints>& rule) { return &rule->GetClass() == &type; });
}

void ComfortRules::Apply(const LevelSettings& level) {
    CrashPoints::Instance().Enable(level.Scores(level.crashes));
    SpeedPoints::Instance().Enable(level.Scores(level.speedLimit));
    SignStopPoints::Instance().Enable(level.Scores(level.stopSigns));
    SignNoEntryPoints::Instance().Enable(level.Scores(level.noEntrySigns));
    DoubleLinePoints::Instance().Enable(level.Scores(level.doubleLines));
    BlinkerPoints::Instance().Enable(level.Scores(level.blinkers));
    CrossingPoints::Instance().Enable(level.Scores(level.crossings));
    PedestrianHitPoints::Instance().Enable(level.Scores(level.pedestrianHitting));
    PointsRegeneration::Instance().Enable(level.Scores(level.regeneration));
    if (!level.teachesRules) return;
    // Comes after the ordinary switching and reaches every rule, also one that the level does not
    // score.
    for (const Ref<BasePoints>& rule : All()) rule->EnableForLesson(true);
}

} // namespace Lotmark
