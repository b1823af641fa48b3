/*
 * Fills patterns with values. FormatTo walks the pattern with a PatternReader, which copies plain
 * text and halts behind each opening brace; index, width and form are then read in that order, the
 * argument appends itself to the target, and Pad widens what was just appended. Numbers are laid
 * out by Digits or WriteHex, as chosen by a picture or by a letter with a count. A bad pattern
 * ends in a FormatError, and what was appended before it stays in the target.
 */
#include "engine/base/Format.h"

#include <charconv>

#include "engine/base/Digits.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

// Largest count behind a letter: F99 is accepted, F100 is an unknown form.
constexpr int MostDigits = 99;
constexpr int WidestPlace = 10000;

[[noreturn]] void FailForm(std::string_view form) {
    throw FormatError("Unknown number form \"" + std::string(form) + "\"");
}

// A letter with the digits behind it, such as F2.
struct Form {
    char letter = 'G';
    int digits = -1; // none given
};

// An empty form passes this test too, so Write checks for emptiness before it asks.
bool IsPicture(std::string_view form) {
    return form.find_first_not_of("0#.") == form.npos;
}

// F2 gives the letter F and 2 digits, a bare F leaves digits at -1, and an empty text gives G. F2x
// fails because the number must reach the end of the text.
Form ReadForm(std::string_view text) {
    Form form;
    if (text.empty()) return form;
    form.letter = text[0];
    const char* end = text.data() + text.size();
    if (text.size() > 1) {
        auto [stop, error] = std::from_chars(text.data() + 1, end, form.digits);
        if (error != std::errc() || stop != end || form.digits < 0 || form.digits > MostDigits)
            FailForm(text);
    }
    return form;
}

// Counts the places of a picture such as 00.0#.
Digits::Picture ReadPicture(std::string_view text) {
    // Traced for 00.0#: whole is "00" and decimals "0#", so there are 2 leading places, at least 1
    // decimal and at most 2. Without a point, substr takes the whole text.
    std::size_t point = text.find('.');
    std::string_view whole = text.substr(0, point);
    std::string_view decimals = point == text.npos ? std::string_view() : text.substr(point + 1);
    if (Contains(decimals, ".")) FailForm(text);
    std::size_t firstZero = whole.find('0');
    std::size_t lastZero = decimals.rfind('0');
    // Places count from the first 0 on, so #00 has 2 leading places and a # in front of it adds
    // none.
    return {.leading = firstZero == text.npos ? 0 : static_cast<int>(whole.size() - firstZero),
            .fewestDecimals = lastZero == text.npos ? 0 : static_cast<int>(lastZero + 1),
            .mostDecimals = static_cast<int>(decimals.size())};
}

void WriteHex(std::string& target, std::uint64_t value, int size, Form form) {
    // Negative integers arrive extended to 64 bits, so a one-byte -1 must be cut back to ff. Eight
    // bytes need no mask, and shifting by 64 would be undefined.
    if (size < 8) value &= (std::uint64_t(1) << (8 * size)) - 1;
    char text[16];
    char* end = std::to_chars(text, text + sizeof text, value, 16).ptr;
    // X4 turns 255 into 00FF. Without a count digits is -1 and no zero is added.
    for (auto length = end - text; length < form.digits; length++) target += '0';
    // to_chars writes small letters; 32 is the distance from a to A in ASCII.
    for (char* c = text; c != end; c++)
        target += form.letter == 'X' && *c >= 'a' ? static_cast<char>(*c - 32) : *c;
}

// Reads the places of a pattern one after the other.
class PatternReader {
public:
    explicit PatternReader(std::string_view pattern) : pattern(pattern) {}

    bool AtEnd() const { return position == pattern.size(); }

    // Copies text up to the next place. False when there is none.
    bool CopyText(std::string& target) {
        // Doubled braces become one and the loop goes on. On true the position stands just behind
        // the opening brace, where ReadNumber begins.
        while (!AtEnd()) {
            std::size_t brace = pattern.find_first_of("{}", position);
            // With no brace left the length is huge, and substr cuts it to the rest of the
            // pattern.
            target += pattern.substr(position, brace - position);
            if (brace == pattern.npos) return false;
            position = brace + 1;
            if (!AtEnd() && pattern[position] == pattern[brace]) {
                target += pattern[position++];
            } else if (pattern[brace] == '{') {
                return true;
            } else {
                Fail("a lone }");
            }
        }
        return false;
    }

    int ReadNumber() {
        SkipBlanks();
        int number = 0;
        const char* start = pattern.data() + position;
        // Takes a minus sign but no plus. A number too large for int is reported like a missing
        // one.
        auto [end, error] = std::from_chars(start, pattern.data() + pattern.size(), number);
        if (error != std::errc()) Fail("a number is missing");
        position += static_cast<std::size_t>(end - start);
        SkipBlanks();
        return number;
    }

    bool Take(char c) {
        if (AtEnd() || pattern[position] != c) return false;
        position++;
        return true;
    }

    // What stands between the colon and the closing brace.
    std::string_view ReadForm() {
        std::size_t end = pattern.find('}', position);
        if (end == pattern.npos) Fail("a } is missing");
        std::string_view form = pattern.substr(position, end - position);
        // The closing brace is left unread, because FormatTo takes it with or without a form.
        position = end;
        return form;
    }

    [[noreturn]] void Fail(const char* reason) const {
        throw FormatError("Bad pattern \"" + std::string(pattern) + "\": " + reason);
    }

private:
    void SkipBlanks() {
        while (!AtEnd() && pattern[position] == ' ') position++;
    }

    std::string_view pattern;
    std::size_t position = 0;
};

// For "ab", width 5 inserts three blanks at start and width -5 adds them at the end. The length
// comes from Utf16Length, not from the bytes, and longer text is never cut.
void Pad(std::string& target, std::size_t start, int width) {
    int missing = std::abs(width) - Utf16Length(std::string_view(target).substr(start));
    if (missing > 0) target.insert(width > 0 ? start : target.size(), static_cast<std::size_t>(missing), ' ');
}

} // namespace

void FormatArgument::Write(std::string& target, Culture culture, std::string_view form) const {
    // Text and code points ignore the form, so even one that no number knows raises no error here.
    if (kind == Kind::Text) {
        target += text;
        return;
    }
    if (kind == Kind::CodePoint) {
        AppendCodePoint(target, static_cast<char32_t>(integer));
        return;
    }
    // The form is handed on unread; its meaning is up to the type's own ToText.
    if (kind == Kind::Custom) {
        target += object.write(object.value, culture, form);
        return;
    }

    bool whole = kind == Kind::Signed || kind == Kind::Unsigned;
    // A float was widened to double for storage. Narrowing it gives exactly the old value back, so
    // Digits gets the float itself.
    Digits digits = kind == Kind::Signed     ? Digits(static_cast<std::int64_t>(integer))
                    : kind == Kind::Unsigned ? Digits(integer)
                    : kind == Kind::Float    ? Digits(static_cast<float>(real))
                                             : Digits(real);
    const NumberSymbols& symbols = culture.Numbers();
    if (!form.empty() && IsPicture(form)) return digits.Write(target, symbols, ReadPicture(form));

    Form read = ReadForm(form);
    // F and N show two decimals when no count is given.
    int decimals = read.digits < 0 ? 2 : read.digits;
    switch (read.letter) {
    case 'G': return digits.WriteGeneral(target, symbols, std::max(read.digits, 0), 'E');
    case 'g': return digits.WriteGeneral(target, symbols, std::max(read.digits, 0), 'e');
    case 'F':
    case 'f': return digits.Write(target, symbols, {.fewestDecimals = decimals, .mostDecimals = decimals});
    case 'N':
    case 'n':
        return digits.Write(target, symbols,
                            {.fewestDecimals = decimals, .mostDecimals = decimals, .grouped = true});
    case 'D':
    case 'd':
        // D and D0 both ask for one leading place. A fractional number leaves the switch and fails
        // below.
        if (whole) return digits.Write(target, symbols, {.leading = std::max(read.digits, 1)});
        break;
    case 'X':
    case 'x':
        if (whole) return WriteHex(target, integer, size, read);
        break;
    }
    // Reached by unknown letters and by D or X on a number that is not an integer type.
    FailForm(form);
}

void FormatTo(std::string& target, Culture culture, std::string_view pattern,
              std::span<const FormatArgument> arguments) {
    PatternReader reader(pattern);
    // For "{0,8:F2}" the steps read index 0, width 8 and form F2, then take the closing brace.
    while (reader.CopyText(target)) {
        int index = reader.ReadNumber();
        if (index < 0 || static_cast<std::size_t>(index) >= arguments.size())
            reader.Fail("a value is missing");
        int width = reader.Take(',') ? reader.ReadNumber() : 0;
        if (std::abs(width) > WidestPlace) reader.Fail("a place is too wide");
        std::string_view form = reader.Take(':') ? reader.ReadForm() : std::string_view();
        if (!reader.Take('}')) reader.Fail("a } is missing");

        // The target already holds earlier text, so Pad has to know where this value begins.
        std::size_t start = target.size();
        arguments[static_cast<std::size_t>(index)].Write(target, culture, form);
        if (width != 0) Pad(target, start, width);
    }
}

} // namespace engine
