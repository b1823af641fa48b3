#include "game/missions/ui/MissionRules.h"

#include "framework/core/logging/Log.h"
#include "framework/missions/ChallengeBase.h"
#include "game/flow/levels/LevelSettings.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;

using Nembrio::Missions::ObjectivesComponent;

DESCRIBE(MissionRules) {
    c.Base<Component>().FIELD(trafficRules).FIELD(crashRules).FIELD(timeLimit).FIELD(medalsLimits);
}

void MissionRules::OnCreated() {
    LevelSettings::SettingsLoaded.Add(this, &MissionRules::HandleSettingsLoaded);
}

void MissionRules::HandleSettingsLoaded() {
    const LevelSettings& settings = *LevelSettings::Instance();
    auto show = [](const std::vector<Handle<SceneObject>>& icons, bool counts) {
        for (std::size_t i = 0; i < icons.size(); ++i) icons[i]->SetActive(i == (counts ? 0 : 1));
    };
    show(crashRules, settings.Scores(settings.crashes));
    show(trafficRules, settings.Scores(settings.speedLimit || settings.crossings));
    if (LevelsConfigHelper::lastLoadedMission) ShowLimits(*LevelsConfigHelper::lastLoadedMission);
}

void MissionRules::ShowLimits(const LotmarkMission& mission) {
    auto objectives = mission.GetFirstComponent<ObjectivesComponent>();
    if (!objectives) Nembrio::Log::Error("No objectives component on mission " + mission.Identifier());
    timeLimit->objective = objectives ? objectives->GetFirstObjective<LotmarkTargetTimeObjective>() : nullptr;
    timeLimit->Object().SetActive(bool(timeLimit->objective));
    medalsLimits->objectives.clear();
    if (!mission.IsGenerated()) return;
    for (const auto& challenge : mission.Challenges()) {
        if (auto limit = challenge->objectivesComponent->GetFirstObjective<LotmarkTargetTimeObjective>())
            medalsLimits->objectives.push_back(limit);
    }
}

} // namespace Lotmark
