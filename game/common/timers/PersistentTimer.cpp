/*
 * Runs a countdown as an end time on the clock of the TimersModule and keeps it saved as remaining
 * seconds. Load turns the seconds into an end time and Save does the reverse, so what passes
 * between a Save and the next Load isn't counted. Load also creates the saved properties, so it
 * must come before pausing, saving or prolonging. A purchase picks an entry, takes the currency or
 * shows the video, and ends in Grant.
 */
#include "game/common/timers/PersistentTimer.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "game/common/timers/TimersModule.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PersistentTimer) {}

namespace {

// The class name begins the key, so each timer class has its own values: VIPPass keeps its seconds
// under "VIPPassTimerPropertyKey".
template <class T>
Ref<Nembrio::SmartProperty<T>> SavedOfTimer(const PersistentTimer& timer, const char* key, T initial) {
    return Core::Data()->GetProperty<T>(timer.GetClass().Name() + key, initial,
                                        Core::Data()->DefaultLocalContainerKey());
}

} // namespace

// Without settings it runs on, and sells nothing.
const TimerSettings& PersistentTimer::Settings() const {
    // Static, because callers receive a reference to it.
    static const TimerSettings none;
    const TimerSettings* settings = TimersModule::GetTimer(GetClass().Name());
    return settings ? *settings : none;
}

TimeSpan PersistentTimer::RemainingTime() const {
    // The end time isn't moved during a pause, so the saved seconds count instead. Otherwise an
    // end at 130 leaves 30 seconds at 100 and -10 at 140.
    return isPaused ? TimeSpan::FromSeconds(remainingTime->Value()) : endTime - TimersModule::CurrentTime();
}

void PersistentTimer::Load() {
    // A missing entry is only logged; the timer still loads and counts.
    if (!TimersModule::GetTimer(GetClass().Name()))
        Nembrio::Log::ErrorFormat("TimersConfig has no timer {0}", GetClass().Name());
    if (HasProlongLimits()) RefillProlongsEachDay();
    remainingTime = SavedOfTimer(*this, "TimerPropertyKey", 0.0);
    // 90 saved seconds at time 1000 give an end at 1090. On a running timer, Save first, or the
    // seconds since the last Save are given back.
    endTime = TimersModule::CurrentTime() + TimeSpan::FromSeconds(remainingTime->Value());
}

void PersistentTimer::RefillProlongsEachDay() {
    remainingProlongs = SavedOfTimer(*this, "TimerRemainingProlongsKey", Settings().prologsLimit);
    // The smallest date makes the very first load count as a new day.
    auto lastReset = SavedOfTimer(*this, "TimerProlongsLastResetKey", DateTime::Min());
    DateTime now = Clock::LocalNow();
    // Load runs many times a day, and only the first on a new local date may refill. A reset at
    // 23:50 is followed by another at 00:10.
    if (lastReset->Value().Date() == now.Date()) return;
    remainingProlongs->SetValue(Settings().prologsLimit);
    lastReset->SetValue(now);
}

void PersistentTimer::Save() {
    // A timer that ran out 10 seconds ago is saved as 0, not as -10.
    remainingTime->SetValue(std::max(RemainingTime().TotalSeconds(), 0.0));
}

// Writes both forms, so the new rest holds whether the timer is running or paused.
void PersistentTimer::SetRest(TimeSpan rest) {
    endTime = TimersModule::CurrentTime() + rest;
    remainingTime->SetValue(rest.TotalSeconds());
}

void PersistentTimer::Pause() {
    // Must precede the flag: once paused, RemainingTime returns the property, which would still
    // hold an older value.
    Save();
    isPaused = true;
}

void PersistentTimer::Resume() {
    // Counts a new end from the seconds saved at the pause, so the pause itself costs nothing.
    Load();
    isPaused = false;
}

void PersistentTimer::Prolong(int seconds) {
    // An expired timer starts from zero: -10 and 60 give 60, while 30 and 60 give 90.
    SetRest(std::max(RemainingTime(), TimeSpan()) + TimeSpan::FromSeconds(seconds));
}

// Replaces what is left instead of adding to it, and makes the prolonging offer the current Entry.
void PersistentTimer::ResetProlong() {
    entry = Settings().prolongSettings;
    ResetProlong(entry.timeForCurrency);
}

void PersistentTimer::ResetProlong(int seconds) {
    SetRest(TimeSpan::FromSeconds(seconds));
}

bool PersistentTimer::TryBuyingForCurrency(Callback callback) {
    entry = Settings().baseSettings;
    return TryGettingForCurrency(std::move(callback));
}

bool PersistentTimer::TryProlongingForCurrency(Callback callback) {
    entry = Settings().prolongSettings;
    return TryGettingForCurrency(std::move(callback));
}

bool PersistentTimer::TryGettingForCurrency(Callback callback) {
    // Nothing is granted before the currency has been taken. On a refusal the callback isn't
    // called and the time stays as it was.
    if (!Core::Store()->TryReduceCurrency(entry.currency, entry.amount)) {
        CannotPay.Raise(entry.currency);
        return false;
    }
    Grant(entry.timeForCurrency, callback);
    return true;
}

// He has paid for it, so no kill of the game may take it.
void PersistentTimer::Grant(int seconds, const Callback& callback) {
    Prolong(seconds);
    // Runs before the write, so that what it changes in the saved data, such as the count of
    // prolongs, goes to disk as well.
    if (callback) callback();
    TimersModule::WriteToDisk();
}

bool PersistentTimer::TryBuyingForVideo(Callback callback) {
    entry = Settings().baseSettings;
    return TryGettingForVideo(std::move(callback));
}

bool PersistentTimer::TryProlongingForVideo(Callback callback) {
    entry = Settings().prolongSettings;
    // The count goes down only when the time is granted, so a video that is broken off costs none.
    // Without a limit there is no property and nothing is counted.
    return TryGettingForVideo([callback, left = remainingProlongs] {
        if (left) left->SetValue(left->Value() - 1);
        if (callback) callback();
    });
}

bool PersistentTimer::TryGettingForVideo(Callback callback) {
    using Nembrio::Advertisements::VideoPlaybackResult;
    if (entry.videoVariant.empty()) {
        Nembrio::Log::ErrorFormat("Video variant not selected for timer: {0}. Cannot buy for video",
                                  Settings().ID);
        return false;
    }
    if (!IsVideoAvailable()) return false;
    // The seconds are copied now, because another purchase may replace the entry while the video
    // plays.
    auto grant = [this, callback, seconds = entry.timeForVideo](const std::string&,
                                                                VideoPlaybackResult result) {
        if (result == VideoPlaybackResult::Finished) Grant(seconds, callback);
    };
    Core::Adverts()->Videos().Show(entry.videoVariant, {this, grant});
    return true;
}

bool PersistentTimer::IsVideoAvailable() const {
    return Core::Adverts() && Core::Adverts()->Videos().IsAvailable(Settings().baseSettings.videoVariant);
}

bool PersistentTimer::CanProlong() const {
    return IsVideoAvailable() && (!remainingProlongs || remainingProlongs->Value() > 0);
}

} // namespace Lotmark
