#include <array>
#include <charconv>

#include "engine/base/DateTime.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

constexpr std::array<std::string_view, 12> MonthNames = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                                         "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
constexpr int FractionDigits = 7; // down to 100 ns

void WriteNumber(std::string& target, std::int64_t value, int digits) {
    char text[20];
    char* end = std::to_chars(text, text + sizeof text, value).ptr;
    for (auto length = end - text; length < digits; length++) target += '0';
    target.append(text, end);
}

void WriteFraction(std::string& target, TimeSpan time, int digits) {
    std::int64_t fraction = std::abs(time.Ticks() % TimeSpan::TicksPerSecond);
    for (int i = digits; i < FractionDigits; i++) fraction /= 10;
    WriteNumber(target, fraction, digits);
}

// Calls write(letter, count) for each run of one letter, and copies everything else.
template <class WriteField>
std::string FillPattern(std::string_view pattern, WriteField&& write) {
    std::string text;
    for (std::size_t i = 0; i < pattern.size(); i++) {
        char c = pattern[i];
        if (c == '\\' && i + 1 < pattern.size()) {
            text += pattern[++i];
        } else if (c == '\'') {
            std::size_t end = std::min(pattern.find('\'', i + 1), pattern.size());
            text += pattern.substr(i + 1, end - i - 1);
            i = end;
        } else if ((c | 0x20) < 'a' || (c | 0x20) > 'z') {
            text += c;
        } else {
            std::size_t end = std::min(pattern.find_first_not_of(c, i), pattern.size());
            if (!write(text, c, static_cast<int>(end - i))) {
                throw FormatError("Unknown part of a time pattern in \"" + std::string(pattern) + "\"");
            }
            i = end - 1;
        }
    }
    return text;
}

bool WriteField(std::string& text, const DateSymbols& symbols, DateTime value, char letter, int count) {
    if (letter == 'f' && count <= FractionDigits) {
        WriteFraction(text, value.TimeOfDay(), count);
        return true;
    }
    if (count > (letter == 'y' ? 4 : 2)) return false;
    switch (letter) {
    case 'y': WriteNumber(text, count > 2 ? value.Year() : value.Year() % 100, count); return true;
    case 'M': WriteNumber(text, value.Month(), count); return true;
    case 'd': WriteNumber(text, value.Day(), count); return true;
    case 'H': WriteNumber(text, value.Hour(), count); return true;
    case 'h': WriteNumber(text, (value.Hour() + 11) % 12 + 1, count); return true;
    case 'm': WriteNumber(text, value.Minute(), count); return true;
    case 's': WriteNumber(text, value.Second(), count); return true;
    case 't': text += value.Hour() < 12 ? symbols.am : symbols.pm; return true;
    }
    return false;
}

bool WriteField(std::string& text, TimeSpan value, char letter, int count) {
    if (letter == 'f' && count <= FractionDigits) {
        WriteFraction(text, value, count);
        return true;
    }
    switch (letter) {
    case 'd': WriteNumber(text, std::abs(value.Days()), count); return true;
    case 'h': WriteNumber(text, std::abs(value.Hours()), count); return count <= 2;
    case 'm': WriteNumber(text, std::abs(value.Minutes()), count); return count <= 2;
    case 's': WriteNumber(text, std::abs(value.Seconds()), count); return count <= 2;
    }
    return false;
}

std::string WriteConstant(TimeSpan value) {
    std::string text;
    if (value < TimeSpan()) text += '-';
    if (value.Days() != 0) text += std::to_string(std::abs(value.Days())) + '.';
    text += ToText(value, "hh:mm:ss");
    if (value.Ticks() % TimeSpan::TicksPerSecond != 0) {
        text += '.';
        WriteFraction(text, value, FractionDigits);
    }
    return text;
}

// Takes dates and times off the front of a text.
class TimeReader {
public:
    TimeReader(std::string_view text, const DateSymbols& symbols) : text(Trim(text)), symbols(symbols) {}

    bool AtEnd() const { return text.empty(); }

    void SkipBlanks() { text = TrimStart(text); }

    bool Take(std::string_view start) {
        if (start.empty() || !EqualsIgnoringCase(text.substr(0, start.size()), start)) return false;
        text.remove_prefix(start.size());
        return true;
    }

    bool TakeAny(std::string_view characters) {
        if (text.empty() || !Contains(characters, text.substr(0, 1))) return false;
        text.remove_prefix(1);
        return true;
    }

    // A number of so many digits at most.
    std::optional<int> TakeNumber(std::size_t most, std::size_t least = 1) {
        std::size_t digits = std::min(text.find_first_not_of("0123456789"), text.size());
        if (digits < least || digits > most) return {};
        int number = 0;
        std::from_chars(text.data(), text.data() + digits, number);
        text.remove_prefix(digits);
        return number;
    }

    std::optional<TimeSpan> TakeFraction() {
        std::size_t digits = std::min(text.find_first_not_of("0123456789"), text.size());
        if (digits == 0) return {};
        std::int64_t ticks = 0;
        for (std::size_t i = 0; i < FractionDigits; i++)
            ticks = 10 * ticks + (i < digits ? text[i] - '0' : 0);
        text.remove_prefix(digits);
        return TimeSpan(ticks);
    }

    // hh:mm[:ss[.fffffff]]
    std::optional<TimeSpan> TakeTime() {
        bool points = !Contains(symbols.longTime, ":"); // some cultures write 20.47.27
        std::string_view colons = points ? ":." : ":";
        auto hours = TakeNumber(2);
        if (!hours || *hours > 23 || !TakeAny(colons)) return {};
        auto minutes = TakeNumber(2, 2);
        if (!minutes || *minutes > 59) return {};
        TimeSpan time = Clock(*hours, *minutes, 0);
        if (!TakeAny(colons)) return time;
        auto seconds = TakeNumber(2, 2);
        if (!seconds || *seconds > 59) return {};
        time += Clock(0, 0, *seconds);
        if (!TakeAny(".,")) return time;
        auto fraction = TakeFraction();
        if (!fraction) return {};
        return time + *fraction;
    }

    // The same with the half of the day before or behind it.
    std::optional<TimeSpan> TakeTimeOfDay() {
        int half = TakeHalf();
        SkipBlanks();
        auto time = TakeTime();
        if (!time) return {};
        SkipBlanks();
        if (half < 0) half = TakeHalf();
        if (half < 0) return time;
        if (time->Hours() < 1 || time->Hours() > 12) return {};
        return *time + Clock(12 * half - (time->Hours() == 12 ? 12 : 0), 0, 0);
    }

    std::optional<DateTime> TakeDate() {
        SkipDayName();
        std::array<int, 3> numbers;
        bool yearFirst = text.find_first_not_of("0123456789") == 4;
        bool named = false;
        for (std::size_t i = 0; i < 3; i++) {
            if (i > 0) TakeSeparator();
            std::optional<int> number = i == 1 ? TakeMonthName() : std::nullopt;
            named |= number.has_value();
            if (!number) number = TakeNumber(4);
            if (!number) return {};
            numbers[i] = *number;
        }
        std::string_view order = yearFirst ? "yMd" : named ? "dMy" : std::string_view(symbols.shortDate);
        return Arrange(numbers, order);
    }

    // How far the named zone is ahead of UTC. None when the text names none.
    std::optional<TimeSpan> TakeZone() {
        if (Take("Z") || Take("GMT") || Take("UTC")) return TimeSpan();
        bool west = text.starts_with('-');
        if (!TakeAny("+-")) return {};
        auto hours = TakeNumber(4, 2);
        if (!hours) return {};
        int minutes = TakeAny(":") ? TakeNumber(2, 2).value_or(60) : 0;
        if (*hours >= 100) {
            minutes = *hours % 100;
            hours = *hours / 100;
        }
        if (*hours > 14 || minutes > 59) return {};
        TimeSpan offset = Clock(*hours, minutes, 0);
        return west ? -offset : offset;
    }

private:
    static TimeSpan Clock(int hours, int minutes, int seconds) {
        return TimeSpan(((hours * 60 + minutes) * 60 + seconds) * TimeSpan::TicksPerSecond);
    }

    int TakeHalf() {
        if (Take(symbols.am) || Take("AM")) return 0;
        if (Take(symbols.pm) || Take("PM")) return 1;
        return -1;
    }

    // "Wed, "
    void SkipDayName() {
        std::size_t comma = text.find(',');
        if (comma == text.npos || !IsLetter(static_cast<unsigned char>(text[0]))) return;
        text.remove_prefix(comma + 1);
        SkipBlanks();
    }

    void TakeSeparator() {
        SkipBlanks();
        TakeAny("/-.");
        SkipBlanks();
    }

    std::optional<int> TakeMonthName() {
        for (std::size_t i = 0; i < MonthNames.size(); i++) {
            if (Take(MonthNames[i])) return static_cast<int>(i + 1);
        }
        return {};
    }

    // The order is that in which the letters y, M and d first stand in a pattern.
    static std::optional<DateTime> Arrange(const std::array<int, 3>& numbers, std::string_view order) {
        auto pick = [&](char letter) {
            std::size_t place = 0;
            for (char other : {'y', 'M', 'd'}) place += order.find(other) < order.find(letter);
            return numbers[place];
        };
        int year = pick('y');
        std::chrono::year_month_day date = std::chrono::year(year) / pick('M') / pick('d');
        if (year < 1 || !date.ok()) return {};
        return DateTime(year, pick('M'), pick('d'));
    }

    std::string_view text;
    const DateSymbols& symbols;
};

} // namespace

std::string ToText(DateTime value, std::string_view form) {
    return ToText(Culture::Invariant(), value, form);
}

std::string ToText(Culture culture, DateTime value, std::string_view form) {
    const DateSymbols& symbols = culture.Dates();
    if (form.empty())
        return ToText(culture, value, symbols.shortDate) + ' ' + ToText(culture, value, symbols.longTime);
    if (form == "s") form = "yyyy-MM-dd'T'HH:mm:ss";
    return FillPattern(form, [&](std::string& text, char letter, int count) {
        return WriteField(text, symbols, value, letter, count);
    });
}

std::string ToText(TimeSpan value, std::string_view form) {
    if (form.empty() || form == "c") return WriteConstant(value);
    return FillPattern(form, [&](std::string& text, char letter, int count) {
        return WriteField(text, value, letter, count);
    });
}

std::string ToText(Culture, TimeSpan value, std::string_view form) {
    return ToText(value, form);
}

std::optional<DateTime> ParseDateTime(std::string_view text, ZoneOfResult zone) {
    return ParseDateTime(Culture::Invariant(), text, zone);
}

std::optional<DateTime> ParseDateTime(Culture culture, std::string_view text, ZoneOfResult zone) {
    TimeReader timeAlone(text, culture.Dates());
    if (auto time = timeAlone.TakeTimeOfDay(); time && timeAlone.AtEnd()) return DateTime() + *time;

    TimeReader reader(text, culture.Dates());
    std::optional<DateTime> date = reader.TakeDate();
    if (!date || reader.AtEnd()) return date;
    if (!reader.Take("T")) reader.SkipBlanks();
    std::optional<TimeSpan> time = reader.TakeTimeOfDay();
    if (!time) return {};
    DateTime result = *date + *time;
    reader.SkipBlanks();
    if (reader.AtEnd()) return result;

    std::optional<TimeSpan> offset = reader.TakeZone();
    if (!offset || !reader.AtEnd()) return {};
    result -= *offset;
    return zone == ZoneOfResult::Local ? result.ToLocal() : result;
}

std::optional<TimeSpan> ParseTimeSpan(std::string_view text) {
    TimeReader reader(text, Culture::Invariant().Dates());
    bool negative = reader.Take("-");
    auto withSign = [&](TimeSpan part) { return negative ? -part : part; };

    TimeSpan span;
    std::size_t mark = text.find_first_of(".:");
    bool hasDays = mark == text.npos || text[mark] == '.';
    if (hasDays) {
        std::optional<int> days = reader.TakeNumber(8);
        if (!days || *days > TimeSpan::Max().Days()) return {};
        span = withSign(TimeSpan(*days * 86400 * TimeSpan::TicksPerSecond));
        if (reader.AtEnd()) return span;
        if (!reader.Take(".")) return {};
    }
    std::optional<TimeSpan> time = reader.TakeTime();
    if (!time || !reader.AtEnd()) return {};
    return span + withSign(*time);
}

} // namespace engine
