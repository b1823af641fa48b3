#pragma once

#include "engine/base/DateTime.h"
#include "engine/scene/Routine.h"
#include "framework/core/services/RunningService.h"

namespace Lotmark::Misc {

// The game's calendar: the server's time, a day that ends at the player's midnight, the seconds played today,
// and how long he was away. It ticks from the first drive on.
class AppTime final : public Nembrio::RunningService<AppTime> {
    DESCRIBED(AppTime)

public:
    using DateTime = engine::DateTime;
    using TimeSpan = engine::TimeSpan;

    inline static engine::Event<> OnInitialized;          // the timers start
    inline static engine::Event<> OnTick;                 // each real second
    inline static engine::Event<> OnGameplayMinutePassed; // of today's, but not at whole hours
    inline static engine::Event<> OnDayEnded;             // once, however many have passed

    static DateTime ServerTime(); // the earliest date while there is none
    static DateTime DeviceTime();
    static TimeSpan LocalTimeDifference() { return (DeviceTime() - ServerTime()).Absolute(); }
    static TimeSpan SavedTimeDifference(); // when the first day's end was fixed
    // When a wait of this length ends that was to end then. The clock may have been set back since it began,
    // and no wait grows beyond its own length.
    static DateTime EndOfWait(DateTime end, TimeSpan length);
    static bool ConnectionEstablished(); // the timers run; if not, it asks for the time and starts them

    static DateTime DayEndDate(); // on the server's clock
    static DateTime DayEndDateLocal() { return DayEndDate() - SavedTimeDifference(); }
    static TimeSpan TimeToDayEnd() { return DayEndDate() - ServerTime(); }
    static TimeSpan TimeToDayEndLocal() { return TimeSpan::FromDays(1) - DeviceTime().TimeOfDay(); }

    static TimeSpan TimeSpentToday();
    static void SetTimeSpentToday(TimeSpan spent);
    static int AppSecondsSinceStartup();
    static int DaylightSavingTimeDeviation();
    static void SetDaylightSavingTimeDeviation(int hours);

    // In the run before; the earliest for none.
    static DateTime AppLastRegisteredTime() { return Current().lastSeen; }
    static int AbsenceTime(); // seconds since then; 0 when that is not known

    void InitializeTimers(); // once

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    engine::Routine RunTimer();
    static void SaveAppTime(int secondsSinceStartup);
    static void CheckDayEnded();
    static void FixDayEndAtMidnight();
    void ResendDateTimeRequest();

    engine::RunningRoutine timer;
    DateTime lastSeen;
    int retryReconnectAmount = 0;
    engine::Subscription resending, reconnecting;
};

} // namespace Lotmark::Misc
