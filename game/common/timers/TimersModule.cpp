/*
 * Keeps one loaded instance of each timer class that was asked for, and the clock on which they
 * run. Losing the focus stops that clock, saves the timers and writes them to disk; regaining it
 * starts the clock and loads them. Leaving the gameplay state saves and entering it loads. The
 * static methods reach the shared list, configuration and clock through Current.
 */
#include "game/common/timers/TimersModule.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/states/State.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/timers/PersistentTimer.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TimersModule) {
    c.Base<Nembrio::CoreService>().With(Nembrio::RequiredServices{
        ClassOf<Nembrio::Orvane::ITarselHostService>(), ClassOf<Nembrio::Data::IDataService>(),
        ClassOf<Nembrio::States::IStateService>()});
}

namespace {

bool IsGameplayState(const Ref<Nembrio::States::State>& state) {
    return state && state->Identifier() == MiscConfigNode::Config()->GameplayStateName;
}

} // namespace

void TimersModule::Initialize() {
    config = Core::Config()->GetDeserializedPropertyTree<TimersConfig>(TimersConfig::configKey);
    subscriptions.push_back(Core::TarselHost()->ApplicationFocus.Add(&OnApplicationFocus));
    subscriptions.push_back(Core::TarselHost()->ApplicationQuit.Add(&SaveTimers));
    // Freezes the clock before the services end, so that the save in Deinitialize doesn't count
    // the shutdown. If the focus was already lost, the earlier stop is kept.
    subscriptions.push_back(
        Core::WillDeinitialize.Add([this] { stoppedAt = stoppedAt.value_or(Clock::RealTime()); }));
    subscriptions.push_back(Core::States()->ActiveStateWillChange.Add(&OnStateWillChange));
    subscriptions.push_back(Core::States()->ActiveStateChanged.Add(&OnStateChanged));
}

void TimersModule::Deinitialize() {
    SaveTimers();
    subscriptions.clear();
}

// Returns null without a configuration or for an unknown id; of two entries with one id the first
// counts. The pointer leads into the configuration, so don't keep it beyond that.
const TimerSettings* TimersModule::GetTimer(std::string_view id) {
    if (!Current().config) return nullptr;
    auto found = std::ranges::find(Current().config->timers, id, &TimerSettings::ID);
    return found == Current().config->timers.end() ? nullptr : &*found;
}

// Counts running seconds, not the time of day. At a real time of 500 with 120 seconds stopped it
// stands at 380, and stays there while stoppedAt is set.
DateTime TimersModule::CurrentTime() {
    return DateTime() +
           TimeSpan::FromSeconds(Current().stoppedAt.value_or(Clock::RealTime()) - Current().secondsStopped);
}

PersistentTimer& TimersModule::InstanceOf(const Class& type) {
    for (const Ref<PersistentTimer>& timer : Current().activeTimers) {
        if (&timer->GetClass() == &type) return *timer;
    }
    Ref<PersistentTimer> timer = As<PersistentTimer>(type.Create());
    // Loaded before it joins the list, so that SaveTimers never meets a timer without its
    // property. The list holds references, so the returned timer stays in place when the list
    // grows.
    timer->Load();
    return *Current().activeTimers.emplace_back(timer);
}

void TimersModule::LoadTimers() {
    // This also brings the daily refill of prolongs to a session that lasts past midnight.
    for (const Ref<PersistentTimer>& timer : Current().activeTimers) timer->Load();
}

void TimersModule::SaveTimers() {
    for (const Ref<PersistentTimer>& timer : Current().activeTimers) {
        // A paused timer already has its seconds in its property.
        if (!timer->IsPaused()) timer->Save();
    }
}

void TimersModule::WriteToDisk() {
    if (!Current().activeTimers.empty()) Core::Data()->Save(Core::Data()->DefaultLocalContainerKey());
}

// Frames go on in a window without the focus. With a running clock, paid time would run out there.
void TimersModule::OnApplicationFocus(bool hasFocus) {
    // Ignores a repeated report; a second loss would otherwise move the stop forward and charge
    // the time in between.
    if (hasFocus == !Current().stoppedAt) return;
    if (hasFocus) {
        // Stopped at 500 and back at 560 adds 60, so the clock goes on from where it stood.
        Current().secondsStopped += Clock::RealTime() - *std::exchange(Current().stoppedAt, std::nullopt);
        return LoadTimers();
    }
    // Stopped first, so that all timers are saved at the same moment.
    Current().stoppedAt = Clock::RealTime();
    SaveTimers();
    WriteToDisk();
}

void TimersModule::OnStateWillChange(State previous, State) {
    // Time outside gameplay is given back by the load on return: 90 seconds saved here are 90
    // again then, unless another save comes in between.
    if (IsGameplayState(previous)) SaveTimers();
}

void TimersModule::OnStateChanged(State, State next) {
    if (IsGameplayState(next)) LoadTimers();
}

} // namespace Lotmark
