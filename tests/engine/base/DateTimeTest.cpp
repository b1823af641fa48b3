/*
 * Checks dates and spans counted in ticks of 100 ns: their limits, the device's time zone, and the
 * texts they are written to and read from. SetZone changes the zone of the whole process, so a
 * test that depends on it sets it first. Arithmetic past the limits stops there, while impossible
 * dates throw in the constructor and give nothing when parsed.
 */
#include "engine/base/DateTime.h"

#include <cstdlib>
#include <ctime>
#include <stdexcept>

#include <gtest/gtest.h>

#include "engine/base/Format.h"

namespace engine {

namespace {

void SetZone(const char* name) {
    setenv("TZ", name, 1);
    tzset();
}

} // namespace

TEST(DateTime, CountsTicksSinceYearOne) {
    DateTime time(2021, 11, 10, 20, 47, 27, 5);
    // The last 5 ms are 50000 ticks.
    EXPECT_EQ(time.Ticks(), 637721740470050000);
    EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
    EXPECT_EQ(time.Year() * 10000 + time.Month() * 100 + time.Day(), 20211110);
    EXPECT_EQ(time.DayOfWeek(), 3);
    EXPECT_EQ(DateTime(2020, 12, 31).DayOfYear(), 366);
    EXPECT_EQ(time.Date(), DateTime(2021, 11, 10));
    EXPECT_EQ(DateTime::FromUnixMilliseconds(time.ToUnixMilliseconds()), time);
    // One millisecond before 1970 rounds down into the day before, not towards zero.
    EXPECT_EQ(DateTime::FromUnixMilliseconds(-1), DateTime(1969, 12, 31, 23, 59, 59, 999));
    EXPECT_THROW(DateTime(2021, 2, 29), std::out_of_range);
    EXPECT_THROW(DateTime(2021, 1, 1, 24), std::out_of_range);
}

TEST(DateTime, StopsAtItsEnds) {
    EXPECT_EQ(DateTime::Min() - TimeSpan::FromSeconds(1), DateTime::Min());
    EXPECT_EQ(DateTime::Max() + TimeSpan::Max(), DateTime::Max());
    EXPECT_EQ(ToText(DateTime::Max(), "yyyy-MM-dd HH:mm:ss.fffffff"), "9999-12-31 23:59:59.9999999");
    EXPECT_EQ(TimeSpan::FromDays(1e300), TimeSpan::Max());
    // Min has no positive counterpart in 64 bits, so its negation stops at Max.
    EXPECT_EQ(-TimeSpan::Min(), TimeSpan::Max());
}

TEST(DateTime, FollowsTheDevicesZone) {
    SetZone("Europe/Warsaw");
    EXPECT_EQ(DateTime(2021, 7, 1, 12).ToLocal(), DateTime(2021, 7, 1, 14));
    EXPECT_EQ(DateTime(2021, 7, 1).ToUtc(), DateTime(2021, 6, 30, 22)); // local midnight
    EXPECT_EQ(DateTime(2021, 3, 28, 1, 59).ToUtc(), DateTime(2021, 3, 28, 0, 59));
    // 02:30 is not on the clock that night; it is read with the winter offset of one hour.
    EXPECT_EQ(DateTime(2021, 3, 28, 2, 30).ToUtc(), DateTime(2021, 3, 28, 1, 30)); // skipped
    EXPECT_EQ(DateTime(2021, 3, 28, 3, 0).ToUtc(), DateTime(2021, 3, 28, 1, 0));
    // Of the two the first is meant, still with the summer offset of two hours; the second would
    // be 01:30 in UTC.
    EXPECT_EQ(DateTime(2021, 10, 31, 2, 30).ToUtc(), DateTime(2021, 10, 31, 0, 30)); // comes twice
    EXPECT_EQ(DateTime(2021, 10, 31, 3, 0).ToUtc(), DateTime(2021, 10, 31, 2, 0));
    EXPECT_EQ(DateTime::Min().ToUtc(), DateTime::Min());

    SetZone("America/Havana"); // its summer begins at midnight, so that day has none
    // Midnight is read with the winter offset, 05:00 in UTC, which is 01:00 in the summer time
    // that has just begun.
    EXPECT_EQ(DateTime(2021, 3, 14).ToUtc().ToLocal(), DateTime(2021, 3, 14, 1));
}

TEST(DateTime, WritesItsForms) {
    DateTime time(2021, 11, 10, 20, 7, 5);
    EXPECT_EQ(ToText(time), "11/10/2021 20:07:05");
    EXPECT_EQ(ToText(time, "s"), "2021-11-10T20:07:05");
    EXPECT_EQ(ToText(time, "HH:mm"), "20:07");
    // Two quoted parts side by side simply join, so no apostrophe appears.
    EXPECT_EQ(ToText(time, "d.M.yy h 'o''clock' tt"), "10.11.21 8 oclock PM");
    EXPECT_EQ(ToText(DateTime()), "01/01/0001 00:00:00");
    EXPECT_EQ(ToText(Culture::Find("pl-PL").value(), time, ""), "10.11.2021 20:07:05");
}

TEST(DateTime, ReadsWhatServersAndSavesWrite) {
    SetZone("Europe/Warsaw");
    DateTime time(2021, 11, 10, 20, 47, 27);
    // All name the same moment: 22:17:27 less 01:30 and 15:47:27 plus 05:00 are both 20:47:27.
    for (const char* text :
         {"11/10/2021 20:47:27", "2021-11-10T20:47:27", " 2021-11-10 20:47:27 ", "2021-11-10T20:47:27Z",
          "2021-11-10T22:17:27+01:30", "2021-11-10T15:47:27.000-0500", "Wed, 10 Nov 2021 20:47:27 GMT",
          "11/10/2021 8:47:27 PM"}) {
        EXPECT_EQ(ParseDateTime(text), time) << text;
    }
    // Warsaw is one hour ahead in November. A text without a zone, as in the next case, is not
    // shifted.
    EXPECT_EQ(ParseDateTime("2021-11-10T20:47:27Z", ZoneOfResult::Local), time + TimeSpan::FromHours(1));
    EXPECT_EQ(ParseDateTime("2021-11-10T20:47:27", ZoneOfResult::Local), time);
    EXPECT_EQ(ParseDateTime("2021-11-10T20:47:27.1234567Z"), time + TimeSpan(1234567));
    EXPECT_EQ(ParseDateTime("2021-11-10"), time.Date());
    EXPECT_EQ(ParseDateTime("20:47"), DateTime(1, 1, 1, 20, 47));
    EXPECT_EQ(ParseDateTime(Culture::Find("pl-PL").value(), "10.11.2021 20:47:27"), time);
    for (const char* bad :
         {"", "soon", "13/10/2021 20:47:27", "02/30/2021", "11/10/2021 24:00:00", "11/10/2021 20:60",
          "11/10/2021 20:47:27 XX", "11/10/2021 13:00 PM", "2021-11-10T", "2021-11", "20:4", ",", "0/0/0"}) {
        EXPECT_FALSE(ParseDateTime(bad)) << bad;
    }
}

TEST(DateTime, EachCultureReadsWhatItWrites) {
    DateTime time(2021, 11, 10, 20, 47, 27);
    for (const char* name : {"ar-EG", "bg-BG", "cs-CZ", "da-DK", "de-DE", "en-GB", "en-US", "fa-IR",
                             "fi-FI", "fr-CA", "hr-HR", "hu-HU", "ja-JP", "ko-KR", "lt-LT", "nl-NL",
                             "pl-PL", "ru-RU", "sv-SE", "th-TH", "tr-TR", "zh-CN", "zh-TW"}) {
        Culture culture = Culture::Find(name).value();
        std::string text = ToText(culture, time, "");
        EXPECT_EQ(ParseDateTime(culture, text), time) << name << ": " << text;
    }
}

TEST(TimeSpan, WritesAndReadsItsForms) {
    // 65.5 s carry over into one minute and 5.5 s.
    TimeSpan span = TimeSpan::FromSeconds(2 * 86400 + 3 * 3600 + 65.5);
    EXPECT_EQ(ToText(span), "2.03:01:05.5000000");
    EXPECT_EQ(ToText(-span, "c"), "-2.03:01:05.5000000");
    // mm is the minute within the hour, so days and hours are lost here.
    EXPECT_EQ(ToText(span, "mm\\:ss"), "01:05");
    EXPECT_EQ(ToText(span, "hh\\:mm\\:ss"), "03:01:05");
    // Min is the hard one to read: its digits without the sign already exceed Max.
    for (TimeSpan value :
         {span, -span, TimeSpan(), TimeSpan::FromDays(3), TimeSpan(1), TimeSpan::Max(), TimeSpan::Min()}) {
        EXPECT_EQ(ParseTimeSpan(ToText(value)), value) << ToText(value);
    }
    EXPECT_EQ(ParseTimeSpan("7"), TimeSpan::FromDays(7));
    EXPECT_EQ(ParseTimeSpan("01:30"), TimeSpan::FromMinutes(90));
    // A lone number counts as days, and 99999999 of them are more than a TimeSpan holds.
    for (const char* bad : {"", "-", "1:2:3:4", "24:00", "1.", "1.5", "00:61", "1:00x", "99999999"}) {
        EXPECT_FALSE(ParseTimeSpan(bad)) << bad;
    }
}

} // namespace engine
