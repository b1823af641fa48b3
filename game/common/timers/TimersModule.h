#pragma once

#include "engine/base/DateTime.h"
#include "framework/core/services/RunningService.h"
#include "game/common/timers/TimersConfig.h"

namespace Nembrio::States {
class State;
}

namespace Lotmark {

class PersistentTimer;

// Owns the timers and their clock. It saves them when the player leaves the wheel, the window or the game,
// and lets them go on from there when he is back.
class TimersModule : public Nembrio::RunningService<TimersModule> {
    DESCRIBED(TimersModule)

public:
    static const TimerSettings* GetTimer(std::string_view id); // none for an unknown id
    // A clock that nobody can set, and that stands still while the window lacks the focus. It is no date.
    static engine::DateTime CurrentTime();

    static PersistentTimer& InstanceOf(const engine::Class& type);
    static const std::vector<engine::Ref<PersistentTimer>>& ActiveTimers() { return Current().activeTimers; }
    static void LoadTimers();
    static void SaveTimers();  // but for those that are paused
    static void WriteToDisk(); // what they have saved

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    using State = engine::Ref<Nembrio::States::State>;

    static void OnApplicationFocus(bool hasFocus);
    static void OnStateWillChange(State previous, State next);
    static void OnStateChanged(State previous, State next);

    engine::Ref<TimersConfig> config;
    std::vector<engine::Ref<PersistentTimer>> activeTimers;
    std::optional<double> stoppedAt; // real time
    double secondsStopped = 0;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark
