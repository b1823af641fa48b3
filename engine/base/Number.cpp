/*
 * Reads numbers from text and writes them back. Parsing trims the text, takes the sign, and
 * rewrites digits, separators and decimal point into a plain form that std::from_chars reads
 * whatever the culture. The public functions only choose the number type and the symbols, either a
 * culture's or one shared default set. Writing goes through std::to_string for whole numbers and
 * through Digits for real ones. Rounding and saturating conversions stand apart from both.
 */
#include "engine/base/Number.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "engine/base/Digits.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

// Made on the first call and never deleted, so it can still be used while other statics are
// destroyed at exit.
const NumberSymbols& InvariantSymbols() {
    static const NumberSymbols& symbols = *new NumberSymbols();
    return symbols;
}

// Cuts start off the front of text; on false, text is unchanged. An empty start is refused, for it
// would match without progress and the separator loop in TakeDigits would never end.
bool Take(std::string_view& text, std::string_view start) {
    if (start.empty() || !text.starts_with(start)) return false;
    text.remove_prefix(start.size());
    return true;
}

// Cultures that group by a narrow or fixed blank are typed with any blank.
bool TakeGroupSeparator(std::string_view& text, const NumberSymbols& symbols) {
    if (Take(text, symbols.groupSeparator)) return true;
    bool blank = IsBlank(symbols.groupSeparator);
    return blank && (Take(text, " ") || Take(text, "\u00A0") || Take(text, "\u202F"));
}

// The plain hyphen and the Unicode minus sign are accepted in every culture, beside its own sign.
// At most one sign is taken.
bool TakeMinus(std::string_view& text, const NumberSymbols& symbols) {
    return Take(text, "-") || Take(text, symbols.minus) || Take(text, "\u2212");
}

// Counts only the ASCII digits at the front; npos means that nothing but digits is left.
std::size_t CountDigits(std::string_view text) {
    std::size_t count = text.find_first_not_of("0123456789");
    return count == text.npos ? text.size() : count;
}

// Moves digits to the plain text, and the separators between them away.
void TakeDigits(std::string_view& text, std::string& plain, const NumberSymbols& symbols,
                Thousands thousands) {
    // Stops at the first character that is neither a digit nor an allowed separator, and leaves it
    // to the caller. Separators are taken only after digits, and group sizes are not checked: both
    // 1,234 and 12,34 give 1234, while ,5 stays untouched.
    while (std::size_t count = CountDigits(text)) {
        plain += text.substr(0, count);
        text.remove_prefix(count);
        if (thousands == Thousands::Allowed) {
            while (TakeGroupSeparator(text, symbols)) {
            }
        }
    }
}

// Takes the sign, then the digits, and refuses whatever remains, so 12x gives none.
template <class Integer>
std::optional<Integer> ParseWhole(std::string_view text, const NumberSymbols& symbols, Thousands thousands) {
    text = Trim(text);
    std::string plain;
    if (TakeMinus(text, symbols)) {
        // The minus goes through from_chars, so that the least value, whose positive twin does not
        // fit, can be read. For an unsigned type from_chars refuses it, and -5 gives none.
        plain = "-";
    } else {
        // Dropped, because from_chars does not accept a leading plus.
        Take(text, "+");
    }
    TakeDigits(text, plain, symbols, thousands);
    if (!text.empty()) return {};

    Integer value = 0;
    auto [end, error] = std::from_chars(plain.data(), plain.data() + plain.size(), value);
    // Covers overflow as well as a text without digits, such as a lone sign.
    if (error != std::errc() || end != plain.data() + plain.size()) return {};
    return value;
}

template <class Real>
std::optional<Real> ParseReal(std::string_view text, const NumberSymbols& symbols, Thousands thousands) {
    text = Trim(text);
    bool negative = TakeMinus(text, symbols);
    if (!negative) Take(text, "+");
    // Kept apart from the digits and multiplied in at the end, so that -0 stays a negative zero.
    Real sign = negative ? Real(-1) : Real(1);
    if (EqualsIgnoringCase(text, "Infinity")) return sign * std::numeric_limits<Real>::infinity();
    if (EqualsIgnoringCase(text, "NaN")) return std::numeric_limits<Real>::quiet_NaN();

    std::string plain;
    TakeDigits(text, plain, symbols, thousands);
    // Whatever the culture writes, from_chars expects a point. Separators are refused from here
    // on, so 1.234,5 fails in the default symbols.
    if (Take(text, symbols.decimalPoint)) {
        plain += '.';
        TakeDigits(text, plain, symbols, Thousands::Refused);
    }
    // One digit on either side of the point is enough: .5 and 5. pass, a lone point does not.
    if (plain.empty() || plain == ".") return {};
    // from_chars reports too large and too small with the same error; this tells them apart.
    // Without an exponent, a number is small when its first nonzero digit follows the point, as in
    // 0.001. With one, the sign of the exponent decides instead.
    bool tiny = plain.find_first_not_of("0.") > plain.find('.');
    if (Take(text, "e") || Take(text, "E")) {
        plain += 'e';
        tiny = text.starts_with('-');
        if (tiny || text.starts_with('+')) {
            if (tiny) plain += '-';
            text.remove_prefix(1);
        }
        if (text.empty()) return {};
        TakeDigits(text, plain, symbols, Thousands::Refused);
    }
    if (!text.empty()) return {};

    Real value = 0;
    auto [end, error] = std::from_chars(plain.data(), plain.data() + plain.size(), value);
    // As a double, 1e-400 becomes 0 and keeps its sign, while 1e400 gives none.
    if (error == std::errc::result_out_of_range) return tiny ? std::optional(sign * Real(0)) : std::nullopt;
    if (error != std::errc() || end != plain.data() + plain.size()) return {};
    return sign * value;
}

// Value keeps its own type. The float 0.1 widened to double would need 0.10000000149011612 to read
// back.
template <class Value>
std::string WriteShortest(Value value) {
    std::string text;
    Digits(value).WriteGeneral(text, InvariantSymbols());
    return text;
}

// Casting a double that does not fit is undefined, so NaN and both ends are settled before the
// cast.
template <class Integer>
Integer Saturate(double value) {
    if (std::isnan(value)) return 0;
    constexpr auto least = std::numeric_limits<Integer>::min();
    constexpr auto most = std::numeric_limits<Integer>::max();
    if (value <= static_cast<double>(least)) return least;
    // The largest 64-bit value rounds up to 2^63 as a double, which no longer fits; hence >= and
    // not >.
    if (value >= static_cast<double>(most)) return most;
    return static_cast<Integer>(value);
}

} // namespace

std::optional<std::int32_t> ParseInt(std::string_view text, Thousands thousands) {
    return ParseWhole<std::int32_t>(text, InvariantSymbols(), thousands);
}

std::optional<std::int64_t> ParseLong(std::string_view text, Thousands thousands) {
    return ParseWhole<std::int64_t>(text, InvariantSymbols(), thousands);
}

std::optional<std::uint64_t> ParseUnsignedLong(std::string_view text, Thousands thousands) {
    return ParseWhole<std::uint64_t>(text, InvariantSymbols(), thousands);
}

// The comma is never a decimal point here: 1,5 gives none, or 15 when thousands are allowed.
std::optional<float> ParseFloat(std::string_view text, Thousands thousands) {
    return ParseReal<float>(text, InvariantSymbols(), thousands);
}

std::optional<double> ParseDouble(std::string_view text, Thousands thousands) {
    return ParseReal<double>(text, InvariantSymbols(), thousands);
}

// Only the two words count; 1 and 0 give none.
std::optional<bool> ParseBool(std::string_view text) {
    text = Trim(text);
    if (EqualsIgnoringCase(text, "True")) return true;
    if (EqualsIgnoringCase(text, "False")) return false;
    return {};
}

std::optional<std::int32_t> ParseInt(Culture culture, std::string_view text, Thousands thousands) {
    return ParseWhole<std::int32_t>(text, culture.Numbers(), thousands);
}

std::optional<std::int64_t> ParseLong(Culture culture, std::string_view text, Thousands thousands) {
    return ParseWhole<std::int64_t>(text, culture.Numbers(), thousands);
}

// In a culture whose decimal point is a comma, 1,5 gives 1.5.
std::optional<float> ParseFloat(Culture culture, std::string_view text, Thousands thousands) {
    return ParseReal<float>(text, culture.Numbers(), thousands);
}

std::optional<double> ParseDouble(Culture culture, std::string_view text, Thousands thousands) {
    return ParseReal<double>(text, culture.Numbers(), thousands);
}

std::string ToText(std::int32_t value) {
    return std::to_string(value);
}

std::string ToText(std::uint32_t value) {
    return std::to_string(value);
}

std::string ToText(std::int64_t value) {
    return std::to_string(value);
}

std::string ToText(std::uint64_t value) {
    return std::to_string(value);
}

std::string ToText(float value) {
    return WriteShortest(value);
}

std::string ToText(double value) {
    return WriteShortest(value);
}

// decimals may be negative: 25 with -1 is scaled to 2.5, rounds to 2 and gives 20.
double RoundToEven(double value, int decimals) {
    double scale = std::pow(10.0, decimals);
    double scaled = value * scale;
    // From 2^53 on, a double has no fraction. Infinities return here too.
    if (std::abs(scaled) >= 9007199254740992.0) return value; // no fraction is left to round
    // nearbyint follows the current rounding mode, which is half to even unless a program changes
    // it.
    return std::nearbyint(scaled) / scale;
}

// 2.9 gives 2, -2.9 gives -2, and 3e9 gives 2147483647.
std::int32_t ToInt(double value) {
    return Saturate<std::int32_t>(value);
}

std::int64_t ToLong(double value) {
    return Saturate<std::int64_t>(value);
}

} // namespace engine
