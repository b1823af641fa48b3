/*
 * Reads JSON text into a tree of values, gives access to its parts and writes it back. Parser
 * moves one position forward through the text, ReadValue picks a reader by the next character, and
 * lists and objects call it again for their parts; the first fault throws a JsonError with line
 * and column. Numbers that do not fit a plain 64-bit integer keep their written form beside the
 * double, so they are written back unchanged. Lookups that find nothing return a shared empty
 * value, whereas Set and Add throw on a value of the wrong kind.
 */
#include "engine/base/JsonValue.h"

#include "engine/base/Text.h"

#include <charconv>
#include <numeric>

namespace engine {

namespace {

// Bounds the recursion of the parser and so its use of the stack. The outermost value is level 1:
// 100 nested lists are read, one more fails.
constexpr int deepest = 100; // levels

// The whole part is absent when the number has a fraction or lies outside the 64-bit range.
struct ParsedNumber {
    std::optional<std::int64_t> whole;
    double number = 0;
};

// A text that is one number from end to end, or none.
std::optional<ParsedNumber> ParseNumber(std::string_view text) {
    // Keeps out "inf" and "nan", which from_chars would accept as a double.
    if (text.find_first_not_of("0123456789+-.eE") != std::string_view::npos) return std::nullopt;
    const char* end = text.data() + text.size();
    std::int64_t integer = 0;
    auto read = std::from_chars(text.data(), end, integer);
    // Integers are read directly because a double would round large ones: 9007199254740993 keeps
    // its last digit in whole.
    if (read.ec == std::errc() && read.ptr == end) return ParsedNumber{integer, static_cast<double>(integer)};
    double number = 0;
    read = std::from_chars(text.data(), end, number);
    if (read.ec == std::errc::invalid_argument || read.ptr != end) return std::nullopt;
    // from_chars leaves number untouched when the value is out of range; strtod gives infinity for
    // 1e400 and zero for 1e-400.
    if (read.ec == std::errc::result_out_of_range) number = std::strtod(std::string(text).c_str(), nullptr);
    // 1e3 counts as the whole number 1000, 2.5 does not. The bound of 2^63 keeps the cast to int64
    // defined.
    bool isWhole = std::trunc(number) == number && std::abs(number) < 0x1p63;
    return ParsedNumber{isWhole ? std::optional(static_cast<std::int64_t>(number)) : std::nullopt, number};
}

// The same for a text that somebody typed: blanks around it and a plus are allowed.
std::optional<ParsedNumber> ParseTypedNumber(std::string_view text) {
    std::size_t first = text.find_first_not_of(" \t\r\n");
    if (first == std::string_view::npos) return std::nullopt;
    text = text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
    // from_chars takes no plus, so one is dropped here. "+-5" keeps its plus and is therefore
    // refused instead of being read as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    return ParseNumber(text);
}

// Few members are compared with each other, which is quicker than sorting them.
bool MayRepeat(const std::vector<JsonValue::Member>& members) {
    // Above 12 members the answer is yes without looking; MergeRepeated then finds out by sorting.
    if (members.size() > 12) return true;
    for (std::size_t i = 1; i < members.size(); ++i)
        for (std::size_t j = 0; j < i; ++j)
            if (members[i].first == members[j].first) return true;
    return false;
}

// Of members that share a name, keeps the place of the first with the value of the last.
void MergeRepeated(std::vector<JsonValue::Member>& members) {
    // Sorts indices instead of members, by name and then by place. For a:1, b:2, a:3 the order is
    // 0, 2, 1: member 0 receives the 3, member 2 is marked, and a:3, b:2 remain.
    std::vector<std::uint32_t> order(members.size());
    std::iota(order.begin(), order.end(), 0u);
    std::sort(order.begin(), order.end(), [&](std::uint32_t a, std::uint32_t b) {
        int compared = members[a].first.compare(members[b].first);
        return compared != 0 ? compared < 0 : a < b;
    });
    std::vector<bool> repeated(members.size());
    bool any = false;
    // first is the position in order where the current run of equal names begins. Later members of
    // the run overwrite its value in turn, so the last one wins.
    for (std::size_t i = 1, first = 0; i < order.size(); ++i) {
        if (members[order[i]].first != members[order[first]].first) {
            first = i;
            continue;
        }
        members[order[first]].second = std::move(members[order[i]].second);
        repeated[order[i]] = any = true;
    }
    if (!any) return;
    std::size_t index = 0;
    // The members are visited from first to last, so index follows along. It is captured by
    // reference and keeps counting even if the algorithm copies the function.
    std::erase_if(members, [&](const JsonValue::Member&) { return repeated[index++]; });
}

// Reads one JSON text from its start to its end.
class Parser {
public:
    explicit Parser(std::string_view text) : text(text) {
        // Skips the three bytes of a UTF-8 byte order mark.
        if (text.starts_with("\xEF\xBB\xBF")) at = 3;
    }

    JsonValue ReadAll() {
        JsonValue value = ReadValue(1);
        SkipBlanks();
        if (at < text.size()) Fail("something follows the value");
        return value;
    }

private:
    [[noreturn]] void Fail(const std::string& why) const {
        // The place is worked out only on failure, from the text already read. On the first line
        // rfind finds nothing, and npos + 1 wraps to 0, the start of the text.
        std::string_view before = text.substr(0, at);
        auto line = static_cast<int>(std::count(before.begin(), before.end(), '\n')) + 1;
        std::string_view lineStart = before.substr(before.rfind('\n') + 1);
        // Bytes of the form 10xxxxxx continue a UTF-8 character, so the column counts characters
        // and not bytes.
        auto isLetter = [](char byte) { return (byte & 0xc0) != 0x80; };
        throw JsonError(why, line,
                        static_cast<int>(std::count_if(lineStart.begin(), lineStart.end(), isLetter)) + 1);
    }

    // The end of the text looks like a zero byte here, so callers compare at with the size to
    // choose the right message.
    char Next() const { return at < text.size() ? text[at] : '\0'; }

    void SkipBlanks() {
        while (at < text.size() &&
               (text[at] == ' ' || text[at] == '\n' || text[at] == '\r' || text[at] == '\t'))
            ++at;
    }

    // Blanks are skipped even when the wanted character does not follow.
    bool Take(char wanted) {
        SkipBlanks();
        if (Next() != wanted) return false;
        ++at;
        return true;
    }

    void Expect(char wanted) {
        if (Take(wanted)) return;
        Fail(at < text.size() ? std::string("expected ") + wanted : "the text ends too early");
    }

    JsonValue ReadValue(int level) {
        SkipBlanks();
        switch (Next()) {
        case '{': return ReadObject(level);
        case '[': return ReadList(level);
        case '"': return ReadText();
        case 't': return ReadWord("true", true);
        case 'f': return ReadWord("false", false);
        case 'n': return ReadWord("null", nullptr);
        // Anything else lands here, the end of the text included; SkipDigits then reports it.
        default: return ReadNumber();
        }
    }

    JsonValue ReadWord(std::string_view word, JsonValue value) {
        // Only the beginning is compared: in "truex" the word is read and the caller stumbles over
        // the x.
        if (!text.substr(at).starts_with(word)) Fail("not a value");
        at += word.size();
        return value;
    }

    JsonValue ReadObject(int level) {
        if (level > deepest) Fail("more than 100 levels");
        ++at;
        std::vector<JsonValue::Member> members;
        members.reserve(4);
        if (Take('}')) return JsonValue::Object();
        // After a comma a name must follow, so a trailing comma as in {"a":1,} fails.
        do {
            SkipBlanks();
            if (Next() != '"')
                Fail(at < text.size() ? "expected a name in quotes" : "the text ends too early");
            std::string name = ReadText();
            Expect(':');
            JsonValue value = ReadValue(level + 1);
            members.emplace_back(std::move(name), std::move(value));
        } while (Take(','));
        Expect('}');
        // Lookup by name stops at the first match, so repeated names must be merged for the last
        // value to count.
        if (MayRepeat(members)) MergeRepeated(members);
        return JsonValue::Object(std::move(members));
    }

    JsonValue ReadList(int level) {
        if (level > deepest) Fail("more than 100 levels");
        ++at;
        std::vector<JsonValue> items;
        items.reserve(4);
        if (Take(']')) return JsonValue::List();
        // In [1,] the closing bracket reaches ReadNumber and fails as "not a value".
        do items.push_back(ReadValue(level + 1));
        while (Take(','));
        Expect(']');
        return JsonValue::List(std::move(items));
    }

    std::string ReadText() {
        ++at;
        std::string out;
        while (true) {
            std::size_t start = at;
            // Runs up to the next quote, backslash or control character and copies the stretch in
            // one go. The cast matters where char is signed: bytes of UTF-8 characters would be
            // negative and pass for control characters.
            while (at < text.size() && text[at] != '"' && text[at] != '\\' &&
                   static_cast<unsigned char>(text[at]) >= ' ')
                ++at;
            out.append(text, start, at - start);
            if (at >= text.size()) Fail("the text ends too early");
            if (text[at] == '"') break;
            if (text[at] != '\\') Fail("a control character inside a text");
            ReadEscape(out);
        }
        ++at;
        return out;
    }

    void ReadEscape(std::string& out) {
        ++at;
        char letter = Next();
        // The two texts belong together by position: the n in from stands where to has the line
        // feed. The zero that Next gives at the end of the text is in neither.
        constexpr std::string_view from = "\"\\/bfnrt";
        constexpr std::string_view to = "\"\\/\b\f\n\r\t";
        if (letter == 'u') return ReadCodePoint(out);
        std::size_t which = from.find(letter);
        if (which == std::string_view::npos)
            Fail(at < text.size() ? "an unknown escape" : "the text ends too early");
        out += to[which];
        ++at;
    }

    // Expects at on the letter u and leaves it behind the four digits. The size is tested first,
    // so from_chars never reads past the text.
    std::uint32_t ReadUnit() {
        std::uint32_t unit = 0;
        const char* digits = text.data() + at + 1;
        if (at + 5 > text.size() || std::from_chars(digits, digits + 4, unit, 16).ptr != digits + 4)
            Fail("expected four hexadecimal digits");
        at += 5;
        return unit;
    }

    // Two 16-bit units may make one character; a lone half cannot be kept in UTF-8.
    void ReadCodePoint(std::string& out) {
        std::uint32_t code = ReadUnit();
        bool isHalf = code >= 0xd800 && code < 0xe000;
        if (code < 0xdc00 && isHalf && text.substr(at).starts_with("\\u")) {
            std::size_t before = at++;
            std::uint32_t low = ReadUnit();
            if (low >= 0xdc00 && low < 0xe000)
                return AppendCodePoint(out, 0x10000 + (code - 0xd800) * 0x400 + (low - 0xdc00));
            // The second unit was no low half, so it is read again as an escape of its own, and
            // the first becomes a replacement character.
            at = before;
        }
        AppendCodePoint(out, isHalf ? ReplacementCharacter : static_cast<char32_t>(code));
    }

    void SkipDigits() {
        if (!std::isdigit(static_cast<unsigned char>(Next())))
            Fail(at < text.size() ? "not a value" : "the text ends too early");
        while (std::isdigit(static_cast<unsigned char>(Next()))) ++at;
    }

    // Checks the JSON grammar itself, since from_chars would also accept forms such as "5." or
    // "-.5".
    JsonValue ReadNumber() {
        std::size_t start = at;
        if (Next() == '-') ++at;
        // A leading zero stands alone: in 012 the number ends after the 0 and the caller fails at
        // the 1.
        if (Next() == '0')
            ++at;
        else
            SkipDigits();
        if (Next() == '.') {
            ++at;
            SkipDigits();
        }
        if (Next() == 'e' || Next() == 'E') {
            ++at;
            if (Next() == '+' || Next() == '-') ++at;
            SkipDigits();
        }
        return JsonValue::FromWritten(text.substr(start, at - start));
    }

    std::string_view text;
    std::size_t at = 0;
};

void WriteQuoted(std::string_view text, std::string& out) {
    constexpr const char* digits = "0123456789abcdef";
    out += '"';
    for (char letter : text) {
        switch (letter) {
        case '"': out += "\\\""; break;
        case '\\': out += "\\\\"; break;
        case '\n': out += "\\n"; break;
        case '\r': out += "\\r"; break;
        case '\t': out += "\\t"; break;
        default:
            if (static_cast<unsigned char>(letter) >= ' ')
                out += letter;
            else
                out.append("\\u00").append({digits[letter >> 4], digits[letter & 15]});
        }
    }
    out += '"';
}

// The fewest digits that read back the same, and always a sign that it is no whole number.
std::string WriteNumber(double number) {
    if (!std::isfinite(number)) return "null";
    std::array<char, 32> digits;
    std::string text(digits.data(), std::to_chars(digits.data(), digits.data() + digits.size(), number).ptr);
    // to_chars writes 5.0 as "5"; the added ".0" keeps it from being read back as an integer.
    if (text.find_first_of(".e") == std::string::npos) text += ".0";
    return text;
}

void WriteValue(const JsonValue& value, std::string& out) {
    switch (value.Kind()) {
    case JsonKind::None: out += "null"; return;
    case JsonKind::Bool: out += value.Bool() ? "true" : "false"; return;
    case JsonKind::Integer:
    // Text gives the form in which the number was written, so 1e2 does not turn into 100.
    case JsonKind::Number: out += value.Text(); return;
    case JsonKind::Text: WriteQuoted(value.Text(), out); return;
    case JsonKind::List: {
        // Holds the opening bracket for the first item and a comma for those after it. An empty
        // list never writes it, so the end writes both brackets.
        char before = '[';
        for (const JsonValue& item : value.Items()) {
            out += std::exchange(before, ',');
            WriteValue(item, out);
        }
        out += value.Size() ? "]" : "[]";
        return;
    }
    case JsonKind::Object: {
        char before = '{';
        for (const auto& [name, member] : value.Members()) {
            out += std::exchange(before, ',');
            WriteQuoted(name, out);
            out += ':';
            WriteValue(member, out);
        }
        out += value.Size() ? "}" : "{}";
        return;
    }
    }
}

// Lookups return this by reference when nothing is found, so it has to outlive the call.
const JsonValue none;

} // namespace

JsonError::JsonError(const std::string& text, int line, int column)
    : std::runtime_error(text + " (line " + std::to_string(line) + ", column " + std::to_string(column) +
                         ")"),
      line(line), column(column) {}

JsonValue::JsonValue(const JsonValue&) = default;
JsonValue::JsonValue(JsonValue&&) noexcept = default;
JsonValue& JsonValue::operator=(const JsonValue&) = default;
JsonValue& JsonValue::operator=(JsonValue&&) noexcept = default;
JsonValue::~JsonValue() = default;

JsonValue JsonValue::Read(std::string_view text) {
    return Parser(text).ReadAll();
}

std::string JsonValue::Write() const {
    std::string out;
    WriteValue(*this, out);
    return out;
}

JsonValue::JsonValue(double value) {
    // NaN and the infinities have no JSON form and leave the default value.
    if (std::isfinite(value)) this->value = WrittenNumber{value, WriteNumber(value)};
}

JsonValue JsonValue::FromWritten(std::string_view number) {
    JsonValue result;
    const char* end = number.data() + number.size();
    std::int64_t integer = 0;
    auto read = std::from_chars(number.data(), end, integer);
    // An integer has no negative zero, so -0 is kept as a written number. Text that is no number
    // at all leaves the result at its default.
    if (read.ec == std::errc() && read.ptr == end && number != "-0")
        result.value = integer;
    else if (auto parsed = ParseNumber(number))
        result.value = WrittenNumber{parsed->number, std::string(number)};
    return result;
}

JsonValue JsonValue::Object(std::vector<Member> members) {
    JsonValue object;
    object.value = std::move(members);
    return object;
}

JsonValue JsonValue::List(std::vector<JsonValue> items) {
    JsonValue list;
    list.value = std::move(items);
    return list;
}

// Anything that is neither list nor object has size 0, because Members is empty for it.
std::size_t JsonValue::Size() const {
    return Kind() == JsonKind::List ? Items().size() : Members().size();
}

// The part of a temporary value, which nobody else can see any more.
JsonValue JsonValue::MoveOut(const JsonValue& part) {
    // The part may be the shared constant none, which must not be moved from; a fresh value takes
    // its place.
    return part.IsNone() ? JsonValue() : std::move(const_cast<JsonValue&>(part));
}

const JsonValue& JsonValue::operator[](std::size_t index) const& {
    return index < Items().size() ? Items()[index] : none;
}

// Searches from the front, so the cost grows with the number of members.
const JsonValue& JsonValue::operator[](std::string_view name) const& {
    for (const Member& member : Members())
        if (member.first == name) return member.second;
    return none;
}

// Tells a missing member from one that is null, which the lookup by name cannot.
bool JsonValue::Has(std::string_view name) const {
    const std::vector<Member>& all = Members();
    return std::any_of(all.begin(), all.end(), [&](const Member& member) { return member.first == name; });
}

const std::vector<JsonValue>& JsonValue::Items() const& {
    // Static, so the returned reference stays valid when this value is no list.
    static const std::vector<JsonValue> empty;
    const auto* items = std::get_if<std::vector<JsonValue>>(&value);
    return items ? *items : empty;
}

const std::vector<JsonValue::Member>& JsonValue::Members() const& {
    static const std::vector<Member> empty;
    const auto* members = std::get_if<std::vector<Member>>(&value);
    return members ? *members : empty;
}

void JsonValue::Set(std::string_view name, JsonValue member) {
    // An empty value becomes an object on its first member. For other kinds the std::get below
    // throws std::bad_variant_access.
    if (IsNone()) value = std::vector<Member>();
    auto& members = std::get<std::vector<Member>>(value);
    auto found =
        std::find_if(members.begin(), members.end(), [&](const Member& old) { return old.first == name; });
    // A known name keeps its place and gets the new value; a new one goes to the end.
    if (found != members.end())
        found->second = std::move(member);
    else
        members.emplace_back(std::string(name), std::move(member));
}

// Does nothing when the name is absent or the value is no object.
void JsonValue::Remove(std::string_view name) {
    if (auto* members = std::get_if<std::vector<Member>>(&value))
        std::erase_if(*members, [&](const Member& member) { return member.first == name; });
}

void JsonValue::Add(JsonValue item) {
    // As in Set, an empty value takes on the needed kind and other kinds throw.
    if (IsNone()) value = std::vector<JsonValue>();
    std::get<std::vector<JsonValue>>(value).push_back(std::move(item));
}

std::string JsonValue::Text() const {
    switch (Kind()) {
    case JsonKind::None: return {};
    // Capitalised here, unlike the lower-case words that WriteValue puts into JSON.
    case JsonKind::Bool: return std::get<bool>(value) ? "True" : "False";
    case JsonKind::Integer: return std::to_string(std::get<std::int64_t>(value));
    case JsonKind::Number: return std::get<WrittenNumber>(value).written;
    case JsonKind::Text: return std::get<std::string>(value);
    // Lists and objects come out as JSON. WriteValue calls Text only for scalar kinds, so the two
    // do not call each other endlessly.
    default: return Write();
    }
}

double JsonValue::Number(double otherwise) const {
    if (const auto* integer = std::get_if<std::int64_t>(&value)) return static_cast<double>(*integer);
    if (const auto* number = std::get_if<WrittenNumber>(&value)) return number->number;
    // A text such as " +5 " counts as 5. Kinds other than text pass an empty string, which parses
    // to nothing and yields otherwise.
    std::optional<ParsedNumber> parsed = ParseTypedNumber(Kind() == JsonKind::Text ? Text() : "");
    return parsed ? parsed->number : otherwise;
}

std::int64_t JsonValue::Integer(std::int64_t otherwise) const {
    if (const auto* integer = std::get_if<std::int64_t>(&value)) return *integer;
    bool isNumber = Kind() == JsonKind::Number || Kind() == JsonKind::Text;
    std::optional<ParsedNumber> parsed = ParseTypedNumber(isNumber ? Text() : "");
    // Nothing is rounded: the text "1e3" gives 1000, while "2.5" gives otherwise.
    return parsed ? parsed->whole.value_or(otherwise) : otherwise;
}

// Only a real truth value counts; the text "true" and the number 1 give otherwise.
bool JsonValue::Bool(bool otherwise) const {
    const auto* flag = std::get_if<bool>(&value);
    return flag ? *flag : otherwise;
}

} // namespace engine
