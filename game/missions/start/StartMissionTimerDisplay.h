#pragma once

#include "engine/scene/Component.h"
#include "game/common/timers/TimerItem.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {
class LotmarkMission;
class MissionTrigger;
} // namespace Lotmark

namespace Lotmark::Gameplay {

// The time that the player may roam the town before the next mission is offered.
class StartMissionTimer final : public TimerItem<StartMissionTimer> {
    DESCRIBED(StartMissionTimer)
};

// Shows the end of that time, and then opens the next mission. An IMissionFilter beside it says which ones
// belong to the career. It must be there before the triggers are.
class StartMissionTimerDisplay final : public engine::Component {
    DESCRIBED(StartMissionTimerDisplay)

public:
    static constexpr const char* TimeToAutostartMissionKey = "TimeToAutostartMission";
    static constexpr const char* TimeToAutostartMissionInTutorialKey = "TimeToAutostartMissionInTutorial";

    engine::Handle<engine::SceneObject> panel;     // what shows and hides
    engine::Handle<Nembrio::UI::Label> timerLabel; // none: the first below the panel
    bool openMissionPanel = true;                  // off: the mission is loaded unasked
    std::string firstCareerLevel = "level09";      // nothing counts down before it is open
    float updateInterval = 1;                      // seconds between two texts

    void OnCreated() override;

private:
    using MissionRef = engine::Ref<LotmarkMission>;

    static void ResetProlong();
    bool HasCareerBegun() const;
    void HandleLevelLoaded();
    void HandleLevelUnloaded();
    void HandleMissionSelected(const MissionRef& mission);
    void HandleTriggerEnabled(engine::Handle<MissionTrigger> trigger);
    void Stop();
    void Count();
    void ShowTime(float seconds);
    void RunOut();
    engine::Handle<MissionTrigger> TriggerToOpen() const;
    bool OpenSelectedMission();
    bool LoadSelectedMission();

    inline static bool isFirstStart = true;
    float showTimeThreshold = 60; // seconds before the end; 0 or less: always
    bool canShowTimer = false;
    float currentTime = 0; // seconds since the last text
    float stoodFor = 0;    // seconds, since the time has run out
    MissionRef selectedMission;
    engine::Handle<MissionTrigger> defaultMissionTrigger;
    std::vector<engine::Handle<MissionTrigger>> filteredMissionTriggers;
    engine::Subscription counting;
};

} // namespace Lotmark::Gameplay
