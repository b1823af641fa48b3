#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// How a culture writes numbers.
struct NumberSymbols {
    std::string decimalPoint = ".";
    std::string groupSeparator = ",";
    std::string minus = "-";
    int firstGroup = 3;   // digits of the group before the decimal point
    int furtherGroup = 3; // digits of those before it
    int fewestBefore = 1; // digits before the first separator: in Spanish 5500, but 24.000
};

// How a culture writes dates, as patterns for ToText(DateTime).
struct DateSymbols {
    std::string shortDate = "MM/dd/yyyy";
    std::string longTime = "HH:mm:ss";
    std::string shortTime = "HH:mm";
    std::string am = "AM";
    std::string pm = "PM";
};

// A language, perhaps of one country, with its rules for letters, numbers and dates. Cheap to copy.
class Culture {
public:
    Culture() = default; // the invariant one

    // By "pl", "pl-PL" or "pl_PL" in any letter case. None when the language or country is unknown.
    static std::optional<Culture> Find(std::string_view identifier);
    static Culture Invariant() { return Culture(); }
    // As the system is set when it is first asked for; the invariant culture when that is unknown.
    static Culture Device();

    // All of these are empty for the invariant culture, the country's also for a language alone.
    const std::string& Identifier() const; // "pl-PL"
    const std::string& Language() const;   // "pl"
    const std::string& Language3() const;  // "pol"
    const std::string& Country() const;    // "PL"
    const std::string& Country3() const;   // "POL"

    const std::string& EnglishName() const; // "Polish (Poland)"
    const NumberSymbols& Numbers() const;
    const DateSymbols& Dates() const;

    std::string Upper(std::string_view text) const;
    std::string Lower(std::string_view text) const;
    std::string Title(std::string_view text) const; // Each Word Like This

    // In the order of its dictionaries: below, equal to or above 0.
    int Compare(std::string_view a, std::string_view b) const;

    bool operator==(const Culture&) const = default;

private:
    struct Data;
    explicit Culture(const Data* data) : data(data) {}
    const Data& Get() const;

    const Data* data = nullptr; // lives as long as the program; none for the invariant culture
};

} // namespace engine
