#pragma once

#include <chrono>
#include <compare>
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Culture.h"

namespace engine {

// A length of time, exact to 100 ns. What does not fit becomes the longest one.
class TimeSpan {
public:
    static constexpr std::int64_t TicksPerSecond = 10'000'000;

    constexpr TimeSpan() = default;
    explicit constexpr TimeSpan(std::int64_t ticks) : ticks(ticks) {}
    static TimeSpan FromDays(double days);
    static TimeSpan FromHours(double hours);
    static TimeSpan FromMinutes(double minutes);
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMilliseconds(double milliseconds);
    static constexpr TimeSpan Min() { return TimeSpan(std::numeric_limits<std::int64_t>::min()); }
    static constexpr TimeSpan Max() { return TimeSpan(std::numeric_limits<std::int64_t>::max()); }

    constexpr std::int64_t Ticks() const { return ticks; } // of 100 ns

    // The whole span in one unit.
    double TotalDays() const { return TotalSeconds() / 86400; }
    double TotalHours() const { return TotalSeconds() / 3600; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalSeconds() const { return static_cast<double>(ticks) / TicksPerSecond; }
    double TotalMilliseconds() const { return static_cast<double>(ticks) / (TicksPerSecond / 1000); }

    // Its parts as a clock shows them, each with the sign of the span.
    int Days() const { return static_cast<int>(ticks / (86400 * TicksPerSecond)); }
    int Hours() const { return static_cast<int>(ticks / (3600 * TicksPerSecond) % 24); }
    int Minutes() const { return static_cast<int>(ticks / (60 * TicksPerSecond) % 60); }
    int Seconds() const { return static_cast<int>(ticks / TicksPerSecond % 60); }
    int Milliseconds() const { return static_cast<int>(ticks / (TicksPerSecond / 1000) % 1000); }

    TimeSpan operator+(TimeSpan other) const;
    TimeSpan operator-(TimeSpan other) const;
    TimeSpan operator-() const { return TimeSpan() - *this; }
    TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
    TimeSpan Absolute() const { return ticks < 0 ? -*this : *this; }
    auto operator<=>(const TimeSpan&) const = default;

private:
    std::int64_t ticks = 0;
};

// A date with its time of day, from year 1 to 9999, exact to 100 ns. Beyond these it stops at the end.
// It is in UTC, or local where a name or text form says so; it does not know which.
class DateTime {
public:
    constexpr DateTime() = default; // the earliest: midnight of January 1st, year 1
    explicit DateTime(std::int64_t ticks);
    // Throws std::out_of_range for a day or time that does not exist.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);
    static DateTime FromUnixMilliseconds(std::int64_t milliseconds); // since 1970, UTC
    static DateTime FromSystem(std::chrono::system_clock::time_point time);
    static constexpr DateTime Min() { return DateTime(); }
    static DateTime Max();

    constexpr std::int64_t Ticks() const { return ticks; } // of 100 ns, since year 1
    std::int64_t ToUnixMilliseconds() const;

    int Year() const;
    int Month() const; // 1 to 12
    int Day() const;   // 1 to 31
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int Millisecond() const { return TimeOfDay().Milliseconds(); }
    int DayOfWeek() const;                                // 0 is Sunday
    int DayOfYear() const;                                // 1 to 366
    DateTime Date() const { return *this - TimeOfDay(); } // midnight of the same day
    TimeSpan TimeOfDay() const { return TimeSpan(ticks % (86400 * TimeSpan::TicksPerSecond)); }

    // Between UTC and the device's zone. A local time that a clock change skips counts from before the
    // change, one that comes twice is the first. So local.Date().ToUtc() is when that local day begins.
    DateTime ToLocal() const;
    DateTime ToUtc() const;

    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const;
    TimeSpan operator-(DateTime other) const { return TimeSpan(ticks - other.ticks); }
    DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
    DateTime& operator-=(TimeSpan span) { return *this = *this - span; }
    auto operator<=>(const DateTime&) const = default;

private:
    std::int64_t ticks = 0;
};

// Forms of a date: "s" is 2021-11-10T20:47:27; none is the culture's date and time, 11/10/2021 20:47:27
// for the invariant one. Otherwise a pattern of yyyy, MM, dd, HH, hh, mm, ss, fff and tt, one letter for
// no leading zero; other letters stand in quotes or behind a backslash. Throws FormatError.
std::string ToText(DateTime value, std::string_view form = {});
std::string ToText(Culture culture, DateTime value, std::string_view form);

// Forms of a span: "c" or none is [-][d.]hh:mm:ss[.fffffff]. Otherwise a pattern of dd, hh, mm, ss and
// fff, everything else as for dates: "mm\:ss". A pattern writes no sign.
std::string ToText(TimeSpan value, std::string_view form = {});
std::string ToText(Culture culture, TimeSpan value, std::string_view form);

// Reads the forms above, ISO 8601 and "Wed, 10 Nov 2021 20:47:27 GMT". A text that names its zone is
// converted to UTC, or to local time on request; any other keeps its clock time. A time alone lies on
// the earliest day.
enum class ZoneOfResult { Utc, Local };
std::optional<DateTime> ParseDateTime(std::string_view text, ZoneOfResult zone = ZoneOfResult::Utc);
std::optional<DateTime> ParseDateTime(Culture culture, std::string_view text,
                                      ZoneOfResult zone = ZoneOfResult::Utc);

// Reads [-][d.]hh:mm[:ss[.fffffff]], or days alone.
std::optional<TimeSpan> ParseTimeSpan(std::string_view text);

} // namespace engine

template <>
struct std::hash<engine::DateTime> {
    std::size_t operator()(engine::DateTime value) const noexcept {
        return std::hash<std::int64_t>()(value.Ticks());
    }
};

template <>
struct std::hash<engine::TimeSpan> {
    std::size_t operator()(engine::TimeSpan value) const noexcept {
        return std::hash<std::int64_t>()(value.Ticks());
    }
};
