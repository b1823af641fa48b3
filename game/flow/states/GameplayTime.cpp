/*
 * Counts the time played in a level into a shared property. Events of the level drive it: loading
 * and unloading set it back to 0 and stop it, and the start of the game sets it going, unless that
 * start is suspended. While it runs, a subscription to the host's update adds each frame through
 * Count.
 */
#include "game/flow/states/GameplayTime.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GameplayTime) {
    c.Base<Described>();
}

void GameplayTime::Initialize() {
    instance = this;
    ElapsedTime = SharedProperties::ElapsedTime();
    ElapsedTime->SetValue(0);
    subscriptions.push_back(GameplayEvents::GameStarted.Add({this, &GameplayTime::HandleGameStarted}));
    subscriptions.push_back(GameplayEvents::LevelLoaded.Add({this, &GameplayTime::Rewind}));
    subscriptions.push_back(GameplayEvents::LevelUnloaded.Add({this, &GameplayTime::Rewind}));
}

void GameplayTime::Deinitialize() {
    subscriptions.clear();
    PauseGameTime(true);
}

void GameplayTime::PauseGameTime(bool pause) {
    isRunning = !pause;
    // Ended first, so that asking twice for a running clock doesn't count each frame twice.
    counting.End();
    if (isRunning) {
        // Players compare their times, so a machine that stutters must not lose any, as it does elsewhere.
        auto count = [this, before = Clock::RealTime()]() mutable {
            // Taken before the check for a pause, so the paused time is used up frame by frame and
            // not added in one lump afterwards.
            const double passed = Clock::RealTime() - std::exchange(before, Clock::RealTime());
            if (Moment::isCarPaused && Moment::PlaysAlone()) return;
            Count(Moment::isJointMission ? passed : FrameTime());
        };
        counting = Core::TarselHost()->Update.Add({this, count});
    }
    PauseChanged.Raise(pause);
}

void GameplayTime::SuspendedGameStart(bool suspended) {
    isGameStartSuspended = suspended;
    if (suspended) return Rewind();
    PauseGameTime(false);
}

// Others set the clock, too: a rewind does.
void GameplayTime::Count(double frame) {
    // Compared as floats, since the property holds the rounded value. If seconds is 75.5 and a
    // rewind has set the property to 60, counting goes on from 60.
    if (ElapsedTime->Value() != float(seconds)) seconds = ElapsedTime->Value();
    seconds += frame;
    ElapsedTime->SetValue(float(seconds));
}

void GameplayTime::Rewind() {
    PauseGameTime(true);
    ElapsedTime->SetValue(0);
}

void GameplayTime::HandleGameStarted() {
    if (isGameStartSuspended) return;
    PauseGameTime(false);
    ElapsedTime->SetValue(0);
}

} // namespace Lotmark
