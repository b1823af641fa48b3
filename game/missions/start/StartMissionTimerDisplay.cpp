/*
 * Counts down the shared timer while the open world is loaded, and opens or loads the selected
 * mission once it has run out. Triggers and the player's choice settle which mission that is, and
 * Count asks for it in each frame. Near the end Count shows the time on the panel, and at zero it
 * hands over to RunOut, which waits for a good moment. Loading the open world subscribes Count,
 * while leaving, unloading or a successful start ends it.
 */
#include "game/missions/start/StartMissionTimerDisplay.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/util/RemoteConfig.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/WindowPrompt.h"
#include "game/missions/model/CareerMissionFilter.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/start/MissionTrigger.h"

namespace Lotmark::Gameplay {

using namespace engine;

using Nembrio::Log;

DESCRIBE(StartMissionTimer) {
    c.Base<PersistentTimer>();
}

DESCRIBE(StartMissionTimerDisplay) {
    c.Base<Component>().FIELD(panel).FIELD(timerLabel).FIELD(openMissionPanel).FIELD(firstCareerLevel);
    c.FIELD(updateInterval);
}

void StartMissionTimerDisplay::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, &StartMissionTimerDisplay::HandleLevelLoaded);
    GameplayEvents::LevelPreload.Add(this, &StartMissionTimerDisplay::Stop);
    GameplayEvents::LevelUnloaded.Add(this, &StartMissionTimerDisplay::HandleLevelUnloaded);
    GameplayEvents::Left.Add(this, &StartMissionTimerDisplay::Stop);
    SelectedMissionController::MissionSelectedEvent.Add(this,
                                                        &StartMissionTimerDisplay::HandleMissionSelected);
    SelectedMissionController::MissionTriggerEnabled.Add(this,
                                                         &StartMissionTimerDisplay::HandleTriggerEnabled);

    if (!timerLabel) timerLabel = panel->GetBelow<Nembrio::UI::Label>(true);
    if (!timerLabel) Log::Warning("Timer label is missing!");
    showTimeThreshold = float(RemoteConfig::GetParameter("AutoStartMissionPanelShow", 60));
    // The flag is static, so only the first display of the run restarts the time. One that is
    // created later goes on with what is left.
    if (std::exchange(isFirstStart, false)) ResetProlong();
    panel->SetActive(false);
}

void StartMissionTimerDisplay::ResetProlong() {
    StartMissionTimer& timer = StartMissionTimer::Instance();
    // Lessons have a key of their own. Without a configured value either one falls back to the
    // timer's own setting.
    const char* key = Moment::IsLesson() ? TimeToAutostartMissionInTutorialKey : TimeToAutostartMissionKey;
    timer.ResetProlong(RemoteConfig::GetParameter(key, timer.Settings().prolongSettings.timeForCurrency));
}

bool StartMissionTimerDisplay::HasCareerBegun() const {
    // A level that the configuration does not know counts as not begun, which keeps the countdown
    // off.
    MissionRef first = LevelsConfigHelper::GetMission(firstCareerLevel);
    return first && (first->WasCompleted() || first->CanBeStarted());
}

void StartMissionTimerDisplay::HandleLevelLoaded() {
    // Any other level gives the player the full time again and subscribes nothing, so there is no
    // countdown during a mission.
    if (!Moment::isOpenWorld) return ResetProlong();
    canShowTimer = HasCareerBegun();
    counting = Core::TarselHost()->Update.Add({this, &StartMissionTimerDisplay::Count});
}

void StartMissionTimerDisplay::HandleLevelUnloaded() {
    // These triggers were announced for the level that goes, and HandleTriggerEnabled only ever
    // adds to the list.
    filteredMissionTriggers.clear();
    selectedMission = nullptr;
    Stop();
}

// Choosing the same one again goes back to the career.
void StartMissionTimerDisplay::HandleMissionSelected(const MissionRef& mission) {
    // A mission chosen by hand allows the countdown even before the career has begun, and starts
    // it with the full time. Losing a choice does not.
    if (!canShowTimer) {
        if (!mission) return;
        ResetProlong();
        canShowTimer = true;
    }
    MissionRef next = defaultMissionTrigger ? defaultMissionTrigger->AssignedMission() : nullptr;
    selectedMission = mission == selectedMission ? next : mission;
}

void StartMissionTimerDisplay::HandleTriggerEnabled(Handle<MissionTrigger> trigger) {
    Handle<IMissionFilter> filter = Get<IMissionFilter>();
    // Triggers outside the career are only kept aside for TriggerToOpen. They change neither the
    // default nor the selection.
    if (filter && !filter->IsValid(trigger->AssignedMission()))
        return filteredMissionTriggers.push_back(trigger);
    // The last trigger to pass becomes the default, and its mission replaces what was selected
    // before if the career has begun.
    defaultMissionTrigger = trigger;
    canShowTimer = HasCareerBegun();
    if (canShowTimer) selectedMission = trigger->AssignedMission();
}

void StartMissionTimerDisplay::Stop() {
    counting.End();
    // Count would otherwise hide the panel, but it no longer runs.
    panel->SetActive(false);
}

void StartMissionTimerDisplay::Count() {
    if (!canShowTimer) return;
    currentTime += FrameTime();
    auto seconds = float(StartMissionTimer::Instance().RemainingTime().TotalSeconds());
    // Comes before the check of the mission, so that RunOut can restart the time when there is
    // none to start.
    if (seconds <= 0) return RunOut();
    // With a threshold of 60 the panel appears at 59 seconds, and with 0 for the whole time.
    bool isDue = showTimeThreshold <= 0 || seconds < showTimeThreshold;
    if (isDue && selectedMission && selectedMission->CanBeStarted()) return ShowTime(seconds);
    panel->SetActive(false);
}

void StartMissionTimerDisplay::ShowTime(float seconds) {
    // Makes the text due at once. Otherwise the panel could appear with an old time and keep it
    // for up to an interval.
    if (!panel->IsActiveSelf()) currentTime = updateInterval;
    panel->SetActive(true);
    if (!timerLabel || currentTime < updateInterval) return;
    // 125 seconds read [02:05].
    timerLabel->SetTextDirectly(Format("[{0:00}:{1:00}]", int(seconds) / 60 % 60, int(seconds) % 60));
    currentTime = 0;
}

// Runs in each frame while the timer stands at zero. Each way out either restarts the timer or
// returns to wait for the next frame.
void StartMissionTimerDisplay::RunOut() {
    constexpr int patience = 30; // seconds
    constexpr float longestRedLight = 20;
    panel->SetActive(false);
    // Who is not driving is asked again in 30 seconds and not after the full time.
    if (!Moment::PlayerDrives()) return StartMissionTimer::Instance().ResetProlong(patience);
    if (!selectedMission || !selectedMission->CanBeStarted()) return ResetProlong();
    // Only an unbroken stretch counts: one frame in which a window is not welcome sets it back to
    // 0. After 19 good seconds and one bad frame it takes another 20.
    stoodFor = WindowPrompt::IsWelcome() ? stoodFor + FrameTime() : 0;
    if (stoodFor < longestRedLight) return;
    stoodFor = 0;
    // Restarted before the attempt, so that a failed one leaves a full period and Count does not
    // come back here in the next frame.
    ResetProlong();
    if (openMissionPanel ? OpenSelectedMission() : LoadSelectedMission()) counting.End();
}

// Prefers an enabled trigger that offers just the selected mission, the default one before those
// kept aside. In a lesson nothing but such a default will do. Elsewhere the default serves as a
// last resort, even if its mission is another.
Handle<MissionTrigger> StartMissionTimerDisplay::TriggerToOpen() const {
    auto offersIt = [this](const Handle<MissionTrigger>& trigger) {
        return trigger && trigger->AssignedMission() == selectedMission && trigger->Enabled();
    };
    if (offersIt(defaultMissionTrigger)) return defaultMissionTrigger;
    if (Moment::IsLesson()) return nullptr;
    auto other = std::ranges::find_if(filteredMissionTriggers, offersIt);
    if (other != filteredMissionTriggers.end()) return *other;
    return defaultMissionTrigger && defaultMissionTrigger->Enabled() ? defaultMissionTrigger : nullptr;
}

bool StartMissionTimerDisplay::OpenSelectedMission() {
    Handle<MissionTrigger> trigger = TriggerToOpen();
    if (trigger) trigger->TriggerRemotely();
    return bool(trigger);
}

// Needs a selected mission, which RunOut has checked. False means that nothing was loaded, and the
// countdown then goes on.
bool StartMissionTimerDisplay::LoadSelectedMission() {
    MissionRef mission = LevelsConfigHelper::GetMission(selectedMission->Identifier());
    if (!mission || mission->Identifier().empty()) return false;
    // Only logged: a completed mission is loaded all the same.
    if (mission->WasCompleted()) {
        Log::Warning("Mission already completed");
        Log::WarningFormat("Mission completed {0} times.", mission->CompletionCount());
    }
    SelectedMissionController::SetMission(mission);
    GameplayCommands::LoadLevel(mission->Identifier());
    return true;
}

} // namespace Lotmark::Gameplay
