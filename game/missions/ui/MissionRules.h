#pragma once

#include "game/missions/ui/TimeLimitIndicators.h"

namespace Lotmark {

class LotmarkMission;

// Shows on the HUD which rules count in the level, and hands the indicators its time limits.
class MissionRules : public engine::Component {
    DESCRIBED(MissionRules)

public:
    // The icon for a rule that counts, then the one for a rule that does not.
    std::vector<engine::Handle<engine::SceneObject>> trafficRules, crashRules;
    engine::Handle<engine::SceneObject> panel; // holds them all, and shows while a mission runs
    engine::Handle<TimeLimitIndicator> timeLimit;
    engine::Handle<MedalTimeLimitIndicator> medalsLimits;

    void OnCreated() override;

private:
    void HandleSettingsLoaded();
    void ShowLimits(const LotmarkMission& mission);
};

} // namespace Lotmark
