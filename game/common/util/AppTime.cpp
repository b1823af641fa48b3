/*
 * Keeps the game's calendar in the local save and moves it on once a second. Initialize notes when
 * the player was last seen and listens for failed time requests. InitializeTimers, called directly
 * or by way of ConnectionEstablished once the server's time arrives, starts the routine that
 * ticks. Each tick saves the counters, raises OnTick and then looks whether the day is over. The
 * saved values are reached through small keyed handles, so the static getters hold no state of
 * their own.
 */
#include "game/common/util/AppTime.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/time/ServerDateTimeService.h"

namespace Lotmark::Misc {

using namespace engine;

using Nembrio::Log;
using Nembrio::ServerDateTimeService;

DESCRIBE(AppTime) {
    c.Base<Nembrio::CoreService>().With(Nembrio::RequiredServices{ClassOf<ServerDateTimeService>()});
}

namespace {

// A value of the calendar in the local save.
template <class T>
struct Kept {
    const char* key;

    // Looks the property up at each use, so the constants below hold no more than a name. A value
    // that was not saved yet reads as T().
    Ref<Nembrio::SmartProperty<T>> operator->() const {
        return Core::Data()->GetProperty<T>(key, T(), Core::Data()->DefaultLocalContainerKey());
    }
};

constexpr Kept<DateTime> lastRegistered{"Time_LastRegisteredTime"}, dayEnd{"Time_DayEndDate"};
constexpr Kept<TimeSpan> spentToday{"Time_TimeSpentToday"}, savedDifference{"Time_SavedTimeDifference"};
constexpr Kept<int> sinceStartup{"Time_SecSinceStartup"}, daylightDeviation{"Time_DaylightDeviation"};
constexpr Kept<bool> isDayEndSet{"Time_DayEndSet"};

ServerDateTimeService& TimeServer() {
    return *Core::GetService<ServerDateTimeService>();
}

} // namespace

DateTime AppTime::ServerTime() {
    return TimeServer().Current();
}

DateTime AppTime::DeviceTime() {
    return Clock::LocalNow();
}

TimeSpan AppTime::SavedTimeDifference() {
    return savedDifference->Value();
}

// With a wait of one hour due at 12:00 and a server clock that now says 10:00, the result is
// 11:00. Without the server's time there is nothing to compare with, so the end stays as it was.
DateTime AppTime::EndOfWait(DateTime end, TimeSpan length) {
    return TimeServer().WasReceived() ? std::min(end, ServerTime() + length) : end;
}

bool AppTime::ConnectionEstablished() {
    if (Current().timer.IsRunning()) return true;
    // No second request goes out while one is pending or after the time has come.
    if (TimeServer().WasReceived() || TimeServer().IsDateTimeRequestPending()) return false;
    // Subscribed before the request is sent, so that an answer that comes at once is not missed.
    Current().reconnecting = TimeServer().ReceivedSuccessfully.Add({&Current(), &AppTime::InitializeTimers});
    TimeServer().ResendDateTimeSetRequest();
    return Current().timer.IsRunning();
}

DateTime AppTime::DayEndDate() {
    return dayEnd->Value();
}

TimeSpan AppTime::TimeSpentToday() {
    return spentToday->Value();
}

void AppTime::SetTimeSpentToday(TimeSpan spent) {
    spentToday->SetValue(spent);
    // These are parts of the span and not totals: 0:05:00 raises the event, 0:05:01 does not, and
    // 1:00:00 does not either, as its minutes are 0. The reset to zero at the day's end raises
    // nothing.
    if (spent.Minutes() >= 1 && spent.Seconds() == 0) OnGameplayMinutePassed.Raise();
}

int AppTime::AppSecondsSinceStartup() {
    return sinceStartup->Value();
}

int AppTime::DaylightSavingTimeDeviation() {
    return daylightDeviation->Value();
}

void AppTime::SetDaylightSavingTimeDeviation(int hours) {
    daylightDeviation->SetValue(hours);
}

int AppTime::AbsenceTime() {
    if (AppLastRegisteredTime() == DateTime::Min() || !TimeServer().WasReceived()) return 0;
    // A clock that was set back gives a negative span, which counts as 0. The limit is applied
    // before the cast, since a double too large for an int has no defined result. lastSeen stays
    // fixed during the run, so the result grows as the game goes on.
    return int(std::clamp<double>((ServerTime() - AppLastRegisteredTime()).TotalSeconds(), 0,
                                  std::numeric_limits<int>::max()));
}

void AppTime::InitializeTimers() {
    reconnecting.End();
    if (timer.IsRunning()) return;
    Log::InfoFormat("<color=lime>CP local time: {0}</color>", DeviceTime());
    Log::InfoFormat("<color=lime>CP server time: {0}</color>", ServerTime());
    Log::InfoFormat("<color=lime>CP time difference: {0}</color>", LocalTimeDifference());
    // Set before the event, so that handlers that ask ConnectionEstablished already get true.
    timer = Core::TarselHost()->StartRoutine(RunTimer());
    OnInitialized.Raise();
    // The count begins when the server's time arrived, not at this call: if that was 12 seconds
    // ago, the next tick makes it 13.
    SaveAppTime(int(TimeServer().SecondsSinceTimeReceived()));
}

void AppTime::Initialize() {
    // Must be read before the first SaveAppTime, which overwrites the saved date with the present
    // one.
    lastSeen = lastRegistered->Value();
    retryReconnectAmount = 0;
    resending = TimeServer().FailedToReceive.Add({this, &AppTime::ResendDateTimeRequest});
}

void AppTime::Deinitialize() {
    std::exchange(timer, {}).Stop();
    resending.End();
    reconnecting.End();
}

// The due time moves on by exactly one second, so late frames add no drift. Started at 10.0, with
// a frame that comes only at 13.2, it ticks for 11, 12 and 13 in one go and then waits for 14.
Routine AppTime::RunTimer() {
    for (double due = Clock::UnscaledTime() + 1;; ++due) {
        while (Clock::UnscaledTime() < due) co_await NextFrame();
        // Both counters are raised before OnTick, so its handlers see the new second. The day is
        // checked last, so they still see the old day's total.
        SaveAppTime(AppSecondsSinceStartup() + 1);
        SetTimeSpentToday(TimeSpentToday() + TimeSpan::FromSeconds(1));
        OnTick.Raise();
        CheckDayEnded();
    }
}

void AppTime::SaveAppTime(int secondsSinceStartup) {
    sinceStartup->SetValue(secondsSinceStartup);
    // Without the server's time this would replace a good date with the earliest one.
    if (TimeServer().WasReceived()) lastRegistered->SetValue(ServerTime());
}

void AppTime::CheckDayEnded() {
    if (!TimeServer().WasReceived()) return;
    TimeSpan left = TimeToDayEnd();
    if (left.TotalDays() > 1) return FixDayEndAtMidnight(); // the clock was set back
    if (left > TimeSpan()) return;
    Log::Info("<color=lime>Day has ended!</color>");
    SetTimeSpentToday({});
    // Whole days are added until the end lies ahead, which keeps its hour. If the end was Monday
    // 22:00 and it is now Thursday 1:00, two full days have passed, so three are added and the
    // next end is Thursday 22:00. Without a stored end it is fixed anew.
    if (isDayEndSet->Value() && DayEndDate() != DateTime::Min())
        dayEnd->SetValue(DayEndDate() + TimeSpan::FromDays((-left).Days() + 1));
    else
        FixDayEndAtMidnight();
    Log::InfoFormat("<color=lime>Day End Time Now: SERVER:{0}, LOCAL:{1}, DIFFERENCE: {2}</color>",
                    DayEndDate(), DayEndDateLocal(), SavedTimeDifference());
    OnDayEnded.Raise();
}

void AppTime::FixDayEndAtMidnight() {
    savedDifference->SetValue(LocalTimeDifference());
    // The player's midnight on the server's clock: at 21:30 on the device and 19:30 on the server,
    // 2:30 are left, so the day ends at 22:00 server time.
    dayEnd->SetValue(ServerTime() + TimeToDayEndLocal());
    isDayEndSet->SetValue(true);
}

void AppTime::ResendDateTimeRequest() {
    constexpr int mostRetries = 3;
    // The first three failures each ask again, and the fourth ends the subscription. The count
    // goes back to 0 in Initialize, not on success.
    if (retryReconnectAmount++ >= mostRetries) return resending.End();
    Log::Info("<color=lime>Attempting to get date time from server...</color>");
    TimeServer().ResendDateTimeSetRequest();
}

} // namespace Lotmark::Misc
