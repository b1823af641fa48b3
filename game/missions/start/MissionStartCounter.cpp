/*
 * Counts down to a start time, shows the count as lamps, and starts the game when less than a
 * second is left. RegisterAfterLoading counts on the machine's clock once the view is free,
 * RegisterStartTime on the room's; both lead to CountTo, after which Count runs with the host's
 * updates. Moment::isCountingDown tells a count that has yet to start the game from one that has
 * done so. startTime has a meaning only on the clock that usesOwnClock picks, so the two must
 * change together.
 */
#include "game/missions/start/MissionStartCounter.h"

#include "engine/input/Input.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/controls/SteeringModule.h"
#include "game/flow/levels/ChunksLoader.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/model/LevelSettings.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/screens/menus/UIGameplayMenu.h"
#include "game/screens/menus/UITutorialWindow.h"
#include "game/ui/windows/UIPopupWindow.h"

#include <cmath>

namespace Lotmark {

using namespace engine;

namespace Networking = Nembrio::Networking;

DESCRIBE(MissionStartCounter) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(green).FIELD(yellow).FIELD(soundStart).FIELD(soundEnd);
}

namespace {

bool AreChunksMissing() {
    // Without a ChunksLoader in the scenes there is nothing to wait for, whatever chunksLoaded
    // says.
    return !ChunksLoader::chunksLoaded && scenes.Find<ChunksLoader>();
}

bool IsRoadCovered() {
    auto isUp = [](const auto& window) {
        // A window that is still queued counts as up, or the count would begin in the gap before
        // it opens.
        return window && (!window->IsHidden() || window->IsRegisteredInShowQueue());
    };
    return isUp(Core::UI()->GetWindow("LoadingWindow")) || isUp(Core::UI()->GetWindow<UIPopupWindow>()) ||
           isUp(Core::UI()->GetWindow<UITutorialWindow>());
}

// He may have turned to another program while the level loaded, or lost his gamepad.
bool IsPlayerThere() {
    return application.HasFocus() && !input.HasLostDevice();
}

// Once he drives it may be too late.
void SayTask() {
    Handle<LevelSettings> level = LevelSettings::Instance();
    if (level && !level->taskText.empty()) DriverHints::Remind("default", level->taskText);
}

} // namespace

void MissionStartCounter::Initialize() {
    HudWindow::Initialize();
    following.push_back(Networking::DisconnectedEvent.Add({this, &MissionStartCounter::OnDisconnectedEvent}));
    following.push_back(GameplayEvents::LevelWillUnload.Add({this, &MissionStartCounter::Stop}));
    following.push_back(GameplayEvents::GameStarted.Add({this, [this] {
                                                             if (Moment::isCountingDown)
                                                                 Stop(); // a tester has skipped the count
                                                         }}));
    following.push_back(GameplayEvents::Left.Add({this, &MissionStartCounter::Stop}));
    following.push_back(LotmarkMission::MissionFinished.Add({this, [this](LotmarkMission&) { Stop(); }}));
}

void MissionStartCounter::Deinitialize() {
    following.clear();
    counting.End();
    waiting.Stop();
    // Moment::isCountingDown is shared and outlives this window, so it must not stay set.
    HoldCar(false);
    HudWindow::Deinitialize();
}

void MissionStartCounter::OnDestroyed() {
    waiting.Stop();
    HudWindow::OnDestroyed();
}

void MissionStartCounter::WaitForStartTime() {
    // Stop clears Moment::isCountingDown, so it has to come before HoldCar(true), not after it.
    Stop();
    HoldCar(true);
    waiting = Core::TarselHost()->StartRoutine(TellOfWait());
}

// His accelerator does nothing until the slowest machine has loaded.
Routine MissionStartCounter::TellOfWait() {
    constexpr float patience = 2, hintStays = 3; // seconds
    // A wait shorter than this passes without a hint.
    co_await RealSeconds(patience);
    while (LevelsConfigHelper::LoadedMission()->IsStarted()) {
        if (Moment::IsAtWheel()) DriverHints::Tell("slot.waiting");
        co_await RealSeconds(hintStays);
    }
}

void MissionStartCounter::RegisterAfterLoading(float timeOffset) {
    Stop();
    HoldCar(true);
    waiting = Core::TarselHost()->StartRoutine(WaitForWindows(timeOffset));
}

Routine MissionStartCounter::WaitForWindows(float timeOffset) {
    while (AreChunksMissing()) co_await NextFrame(); // the pages of the lessons open after them
    while (IsRoadCovered()) co_await Seconds(0.5f);
    usesOwnClock = true; // the room's master could set its clock back for ever
    // The time is taken only now, after the waits above, so that loading and windows use up none
    // of the offset.
    CountTo(Now() + timeOffset);
    while (!Moment::IsAtWheel()) co_await NextFrame(); // the last result may still be closing
    if (!IsPlayerThere()) UIGameplayMenu::Open();
}

void MissionStartCounter::RegisterStartTime(double time, const std::string& missionId) {
    // A NaN needs the first test, because its comparison with farthestStart is false and would let
    // it through. A time that has passed is accepted and starts the game at the next count.
    if (!std::isfinite(time) || time - Networking::timestamp() > farthestStart) return;
    // try_emplace keeps an entry that is there already, so the later time wins in either order:
    // 100 and then 98 leaves 100.
    double& latest = missionStartTimes.try_emplace(missionId, time).first->second;
    latest = std::max(latest, time);
    usesOwnClock = false;
    if (waiting.IsRunning()) DriverHints::HideHint();
    waiting.Stop();
    CountTo(latest);
}

double MissionStartCounter::Now() const {
    return usesOwnClock ? Clock::RealTime() : Networking::timestamp();
}

void MissionStartCounter::CountTo(double time) {
    startTime = time;
    // Set here as well as in Count, because a pause or a lost connection may need it before the
    // first frame of the count.
    secondsLeft = time - Now();
    // UpdateTime is never called with -1, so its first call is bound to be taken as a change.
    cachedSecond = -1;
    HoldCar(true);
    counting = Core::TarselHost()->Update.Add({this, &MissionStartCounter::Count});
}

// The whole seconds are 0 from one second before the start time until one after it.
void MissionStartCounter::Count() {
    constexpr int firstShown = 5;
    // Moves the start time along with the clock while a lone player pauses: with 3.2 seconds left,
    // it stays 3.2 seconds ahead. In company the count runs on.
    if (Moment::isCarPaused && Moment::PlaysAlone()) startTime = Now() + secondsLeft;
    secondsLeft = startTime - Now();
    // The cast cuts towards zero, so 5.9 gives 5, and both 0.9 and -0.9 give 0. The clamp keeps a
    // far-off time within what an int can hold.
    int seconds = int(std::clamp<double>(secondsLeft, -1, farthestStart));
    if (seconds > firstShown) return;
    // Takes the light away a second after the start. If the game has not been started yet, a late
    // count goes on instead and is raised to 0 below, which starts it.
    if (seconds < 0 && !Moment::isCountingDown) return Stop();
    if (!IsShownOrOnItsWay()) {
        Show();
        SayTask();
    }
    UpdateTime(Moment::isCountingDown ? std::max(seconds, 0) : 0);
}

void MissionStartCounter::UpdateTime(int seconds) {
    constexpr int firstTick = 3;
    auto lamps = int(green.size());
    for (int i = 0; i < lamps; ++i) {
        // Yellow lamps fill up from the first: with three lamps, 3 lights one, 2 lights two and 1
        // lights all, while 5 and 4 light none. There must be a yellow lamp for each green one, or
        // at() throws.
        yellow.at(i)->SetEnabled(seconds > 0 && lamps - i >= seconds);
        green[i]->SetEnabled(seconds == 0);
    }
    // Count calls this in each frame, so the sounds and the start depend on the second having
    // changed. Without this the game would be started again and again while the light is green.
    if (std::exchange(cachedSecond, seconds) == seconds) return;
    if (seconds == 0)
        StartGame();
    else if (seconds <= firstTick)
        Core::Audio()->Play(soundStart);
}

void MissionStartCounter::StartGame() {
    Core::Audio()->Play(soundEnd);
    // Clears isCountingDown before OnGameStarted, so that a GameStarted raised there is not taken
    // for a skipped count, which would hide the green light at once.
    HoldCar(false);
    Handle<GameplayState> state = GameplayState::Instance();
    if (!state) return;
    state->SetGameState(GameState::Playing);
    state->OnGameStarted();
}

void MissionStartCounter::Stop() {
    waiting.Stop();
    counting.End();
    HoldCar(false);
    if (IsShownOrOnItsWay()) Hide();
}

void MissionStartCounter::HoldCar(bool holds) {
    if (Moment::isCountingDown == holds) return;
    Moment::isCountingDown = holds;
    if (auto steering = Steering::SteeringModule::Instance()) steering->InputEnabled->SetValue(holds);
}

// The next room has another clock, so a count that runs ends on the machine's.
void MissionStartCounter::OnDisconnectedEvent(const std::string&) {
    missionStartTimes.clear();
    // The exchange has switched Now() to the machine's clock by the time it is read. With 2.5
    // seconds left and that clock at 80, the start moves to 82.5. A count that used this clock
    // already is left alone.
    if (!std::exchange(usesOwnClock, true)) startTime = Now() + secondsLeft;
}

} // namespace Lotmark
