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
    counting.End();
    if (isRunning) {
        // Players compare their times, so a machine that stutters must not lose any, as it does elsewhere.
        auto count = [this, before = Clock::RealTime()]() mutable {
            double seconds = Clock::RealTime() - std::exchange(before, Clock::RealTime());
            if (Moment::isCarPaused && Moment::PlaysAlone()) return;
            Moment::isJointMission ? ElapsedTime->SetValue(ElapsedTime->Value() + float(seconds)) : Count();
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

void GameplayTime::Count() {
    ElapsedTime->SetValue(ElapsedTime->Value() + FrameTime());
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
