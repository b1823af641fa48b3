/*
 * Sets up the rule icons and time limits on the HUD when the settings of a level have loaded.
 * HandleSettingsLoaded switches the icons and the panel, then ShowLimits fills both indicators
 * from the mission. The panel goes away again when the level is unloaded or the mission finishes.
 */
#include "game/missions/ui/MissionRules.h"

#include "framework/core/logging/Log.h"
#include "framework/missions/ChallengeBase.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/missions/model/LevelSettings.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/ui/MissionFacts.h"

namespace Lotmark {

using namespace engine;

using Nembrio::Missions::ObjectivesComponent;

DESCRIBE(MissionRules) {
    c.Base<Component>();
    c.FIELD(trafficRules).FIELD(crashRules).FIELD(panel).FIELD(timeLimit).FIELD(medalsLimits);
}

void MissionRules::OnCreated() {
    LevelSettings::SettingsLoaded.Add(this, &MissionRules::HandleSettingsLoaded);
    GameplayEvents::LevelUnloaded.Add(this, [this] { panel->SetActive(false); });
    LotmarkMission::MissionFinished.Add(this, [this](LotmarkMission&) { panel->SetActive(false); });
}

void MissionRules::HandleSettingsLoaded() {
    const LevelSettings& settings = *LevelSettings::Instance();
    auto show = [](const std::vector<Handle<SceneObject>>& icons, bool counts) {
        // Just one icon stays on: index 0 if the rule counts, otherwise index 1. Icons beyond the
        // second are switched off.
        for (std::size_t i = 0; i < icons.size(); ++i) icons[i]->SetActive(i == (counts ? 0 : 1));
    };
    show(crashRules, settings.Scores(settings.crashes));
    // Speed and crossings share one pair of icons, so either of them is enough.
    show(trafficRules, settings.Scores(settings.speedLimit || settings.crossings));
    panel->SetActive(!Moment::isOpenWorld);
    // Outside the open world a mission must already be loaded when the settings arrive, because it
    // is dereferenced here.
    if (!Moment::isOpenWorld) ShowLimits(*LevelsConfigHelper::LoadedMission());
}

void MissionRules::ShowLimits(const LotmarkMission& mission) {
    if (!mission.GetFirstComponent<ObjectivesComponent>())
        Nembrio::Log::Info("No objectives component on mission " + mission.Identifier());
    // A mission without a time limit hands over null, which also replaces the limit of the mission
    // before.
    timeLimit->SetTimeObjective(MissionFacts::TimeLimit(mission));

    // A job has a medal for each limit, the last one too.
    medalsLimits->Init(mission.IsGenerated() ? nullptr : timeLimit);
    // Limits are added in the order of the challenges, after Init and before the timer starts.
    // Challenges without a time objective are left out.
    for (const auto& challenge : MissionFacts::Challenges(mission)) {
        auto limit = challenge->objectivesComponent->GetFirstObjective<LotmarkTargetTimeObjective>();
        if (limit) medalsLimits->AddObjective(limit);
    }
    medalsLimits->StartTimer();
}

} // namespace Lotmark
