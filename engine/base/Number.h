#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Culture.h"

namespace engine {

enum class Thousands { Refused, Allowed };

// Each reads the whole text, blanks around it aside, and answers none when that fails or does not fit.
// Without a culture, the point is the decimal point and the comma separates thousands.
std::optional<std::int32_t> ParseInt(std::string_view text, Thousands thousands = Thousands::Refused);
std::optional<std::int64_t> ParseLong(std::string_view text, Thousands thousands = Thousands::Refused);
std::optional<std::uint64_t> ParseUnsignedLong(std::string_view text,
                                               Thousands thousands = Thousands::Refused);
std::optional<float> ParseFloat(std::string_view text, Thousands thousands = Thousands::Refused);
std::optional<double> ParseDouble(std::string_view text, Thousands thousands = Thousands::Refused);
std::optional<bool> ParseBool(std::string_view text); // true or false, in any letter case

std::optional<std::int32_t> ParseInt(Culture culture, std::string_view text,
                                     Thousands thousands = Thousands::Refused);
std::optional<std::int64_t> ParseLong(Culture culture, std::string_view text,
                                      Thousands thousands = Thousands::Refused);
std::optional<float> ParseFloat(Culture culture, std::string_view text,
                                Thousands thousands = Thousands::Refused);
std::optional<double> ParseDouble(Culture culture, std::string_view text,
                                  Thousands thousands = Thousands::Refused);

// The fewest digits that read back as the same number: 0.1, 1E-05, 1E+20. See Format for other forms.
std::string ToText(std::int32_t value);
std::string ToText(std::uint32_t value);
std::string ToText(std::int64_t value);
std::string ToText(std::uint64_t value);
std::string ToText(float value);
std::string ToText(double value);
template <std::same_as<bool> Bool>
std::string ToText(Bool value) {
    return value ? "True" : "False";
}

// Halves go to the even neighbour: 2.5 gives 2. Format rounds them away from zero.
double RoundToEven(double value, int decimals = 0);

// Drops the fraction. Values beyond the range give its nearest end, NaN gives 0.
std::int32_t ToInt(double value);
std::int64_t ToLong(double value);

} // namespace engine
