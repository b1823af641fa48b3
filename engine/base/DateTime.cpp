#include "engine/base/DateTime.h"

#include <ctime>
#include <stdexcept>

#include "engine/base/Number.h"

namespace engine {

namespace {

using Days = std::chrono::sys_days;

constexpr std::int64_t TicksPerDay = 86400 * TimeSpan::TicksPerSecond;
constexpr std::int64_t UnixDays = -Days(std::chrono::year(1) / 1 / 1).time_since_epoch().count();
constexpr std::int64_t UnixTicks = UnixDays * TicksPerDay; // from year 1 to 1970
constexpr std::int64_t MostTicks =
    (UnixDays + Days(std::chrono::year(10000) / 1 / 1).time_since_epoch().count()) * TicksPerDay - 1;

std::int64_t Add(std::int64_t a, std::int64_t b) {
    std::int64_t sum = 0;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    return b < 0 ? std::numeric_limits<std::int64_t>::min() : std::numeric_limits<std::int64_t>::max();
}

std::int64_t Subtract(std::int64_t a, std::int64_t b) {
    std::int64_t difference = 0;
    if (!__builtin_sub_overflow(a, b, &difference)) return difference;
    return b > 0 ? std::numeric_limits<std::int64_t>::min() : std::numeric_limits<std::int64_t>::max();
}

TimeSpan FromUnits(double units, double ticksPerUnit) {
    return TimeSpan(ToLong(RoundToEven(units * ticksPerUnit)));
}

Days DayOf(std::int64_t ticks) {
    return Days(std::chrono::days(ticks / TicksPerDay - UnixDays));
}

std::chrono::year_month_day CalendarOf(std::int64_t ticks) {
    return DayOf(ticks);
}

// How far the device's clock is ahead of UTC at a moment given in UTC.
TimeSpan ZoneOffset(std::int64_t ticks) {
    std::int64_t past = ticks - UnixTicks;
    std::time_t seconds = past / TimeSpan::TicksPerSecond - (past % TimeSpan::TicksPerSecond < 0);
    std::tm local = {};
    if (!localtime_r(&seconds, &local)) return {};
    return TimeSpan(local.tm_gmtoff * TimeSpan::TicksPerSecond);
}

} // namespace

TimeSpan TimeSpan::FromDays(double days) {
    return FromUnits(days, TicksPerDay);
}

TimeSpan TimeSpan::FromHours(double hours) {
    return FromUnits(hours, 3600.0 * TicksPerSecond);
}

TimeSpan TimeSpan::FromMinutes(double minutes) {
    return FromUnits(minutes, 60.0 * TicksPerSecond);
}

TimeSpan TimeSpan::FromSeconds(double seconds) {
    return FromUnits(seconds, TicksPerSecond);
}

TimeSpan TimeSpan::FromMilliseconds(double milliseconds) {
    return FromUnits(milliseconds, TicksPerSecond / 1000);
}

TimeSpan TimeSpan::operator+(TimeSpan other) const {
    return TimeSpan(Add(ticks, other.ticks));
}

TimeSpan TimeSpan::operator-(TimeSpan other) const {
    return TimeSpan(Subtract(ticks, other.ticks));
}

DateTime::DateTime(std::int64_t ticks) : ticks(std::clamp(ticks, std::int64_t(0), MostTicks)) {}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond) {
    std::chrono::year_month_day date = std::chrono::year(year) / month / day;
    bool inDay = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60 &&
                 millisecond >= 0 && millisecond < 1000;
    if (year < 1 || year > 9999 || month < 1 || day < 1 || !date.ok() || !inDay) {
        throw std::out_of_range("No such date or time");
    }
    std::int64_t days = Days(date).time_since_epoch().count() + UnixDays;
    std::int64_t seconds = (hour * 60 + minute) * 60 + second;
    ticks = days * TicksPerDay + seconds * TimeSpan::TicksPerSecond +
            millisecond * (TimeSpan::TicksPerSecond / 1000);
}

DateTime DateTime::FromUnixMilliseconds(std::int64_t milliseconds) {
    constexpr std::int64_t ticksPerMillisecond = TimeSpan::TicksPerSecond / 1000;
    std::int64_t most = MostTicks / ticksPerMillisecond;
    return DateTime(UnixTicks + std::clamp(milliseconds, -most, most) * ticksPerMillisecond);
}

DateTime DateTime::FromSystem(std::chrono::system_clock::time_point time) {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>;
    return DateTime(UnixTicks + std::chrono::floor<Ticks>(time.time_since_epoch()).count());
}

DateTime DateTime::Max() {
    return DateTime(MostTicks);
}

std::int64_t DateTime::ToUnixMilliseconds() const {
    constexpr std::int64_t ticksPerMillisecond = TimeSpan::TicksPerSecond / 1000;
    return ticks / ticksPerMillisecond - UnixTicks / ticksPerMillisecond;
}

int DateTime::Year() const {
    return static_cast<int>(CalendarOf(ticks).year());
}

int DateTime::Month() const {
    return static_cast<int>(static_cast<unsigned>(CalendarOf(ticks).month()));
}

int DateTime::Day() const {
    return static_cast<int>(static_cast<unsigned>(CalendarOf(ticks).day()));
}

int DateTime::DayOfWeek() const {
    return static_cast<int>(std::chrono::weekday(DayOf(ticks)).c_encoding());
}

int DateTime::DayOfYear() const {
    Days first = CalendarOf(ticks).year() / 1 / 1;
    return static_cast<int>((DayOf(ticks) - first).count()) + 1;
}

DateTime DateTime::ToLocal() const {
    return *this + ZoneOffset(ticks);
}

DateTime DateTime::ToUtc() const {
    TimeSpan before = ZoneOffset(ticks - TicksPerDay);
    TimeSpan after = ZoneOffset(ticks + TicksPerDay);
    DateTime early = *this - before;
    DateTime late = *this - after;
    if (ZoneOffset(early.ticks) != before && ZoneOffset(late.ticks) == after) return late;
    return early;
}

DateTime DateTime::operator+(TimeSpan span) const {
    return DateTime(Add(ticks, span.Ticks()));
}

DateTime DateTime::operator-(TimeSpan span) const {
    return DateTime(Subtract(ticks, span.Ticks()));
}

} // namespace engine
