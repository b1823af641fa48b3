/*
 * Reads the text in one pass by recursive descent. A single position moves forward, and each
 * reader starts on a character that its caller has already looked at. ReadTree hands over to
 * ReadMembers or ReadItems, these call ReadValue for what they hold, and that goes back to
 * ReadTree for a nested bracket. Broken input leaves by exception, so a half-read tree never
 * reaches the caller.
 */
#include "framework/core/serialization/JsonParser.h"

#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/serialization/JsonProperty.h"
#include "framework/core/serialization/JsonUtility.h"

#include <charconv>

namespace Nembrio::Serialization {

using namespace engine;

namespace {

constexpr std::string_view endsEarly = "The text ends too early.";

bool Opens(char c) {
    return c == '{' || c == '[';
}
bool Closes(char c) {
    return c == '}' || c == ']';
}
bool EndsValue(char c) {
    return c == ',' || Closes(c);
}

std::string AsText(char32_t character) {
    std::string text;
    AppendCodePoint(text, character);
    return text;
}

} // namespace

// Whatever follows the closing bracket of the first value isn't looked at. Text of blanks alone
// counts as empty.
Ref<PropertyTree> JsonParser::Parse(std::string_view text, DuplicateKeys duplicates) {
    JsonParser parser(text, duplicates);
    parser.SkipBlanks();
    if (parser.position == text.size()) return Make<PropertyTree>();
    if (!Opens(parser.Peek())) parser.FailOnCharacter();
    return parser.ReadTree();
}

// Expects position on an opening bracket. The closing one decides the layout, so [1,2} becomes an
// object with the keys 0 and 1.
Ref<PropertyTree> JsonParser::ReadTree() {
    if (++depth > JsonUtility::MaxDepth) Fail("Objects and arrays are nested too deep.");
    Ref<PropertyTree> tree = Make<PropertyTree>();
    if (text[position++] == '[') {
        ReadItems(*tree);
    } else {
        ReadMembers(*tree);
    }
    tree->HasSequentialLayout = text[position++] == ']';
    --depth;
    return tree;
}

// Commas are skipped wherever a key could stand, so {,"a":1,,} has one member. The colon may be
// left out only before a bracket, as in {"a"{}}.
void JsonParser::ReadMembers(PropertyTree& tree) {
    for (char c = Peek(); !Closes(c); c = Peek()) {
        if (c == ',') {
            ++position;
            continue;
        }
        if (c != '"') FailOnCharacter();
        std::string key = ReadQuoted();
        if (char next = Peek(); next == ':') {
            ++position;
        } else if (!Opens(next)) {
            FailOnCharacter();
        }
        ReadValue(tree, key);
    }
}

// Items get their index as key. A comma must be followed by a value, so [1,] fails in ReadValue;
// only an empty array may close at once.
void JsonParser::ReadItems(PropertyTree& tree) {
    if (Closes(Peek())) return;
    for (std::size_t index = 0;; ++index, ++position) {
        ReadValue(tree, std::to_string(index));
        char next = Peek();
        if (Closes(next)) return;
        if (next != ',') FailOnCharacter();
    }
}

void JsonParser::ReadValue(PropertyTree& tree, const std::string& key) {
    if (duplicates != DuplicateKeys::ProgrammingError &&
        (tree.Properties().Contains(key) || tree.PropertyTrees().Contains(key))) {
        if (duplicates == DuplicateKeys::InvalidFormat) Fail(Format("The key '{0}' is there twice.", key));
        // The repeated value must still be read to get past it, so it goes into a tree that is
        // thrown away. That tree is empty, so the key is no duplicate there and the call doesn't
        // repeat itself.
        return ReadValue(*Make<PropertyTree>(), key);
    }
    char first = Peek();
    if (EndsValue(first)) Fail("A value is missing.");
    if (Opens(first)) {
        tree.AddPropertyTree(key, ReadTree());
        return;
    }
    Ref<PropertyTree::Property> value;
    if (first == '"') {
        value = Make<JsonProperty>(ReadQuoted());
        SkipToDelimiter();
    } else {
        value = ReadWord();
    }
    tree.AddProperty(key, std::move(value));
}

// Takes a value without quotes up to a delimiter, quote or blank. A word that is no JSON literal
// or number is logged but kept as a text.
Ref<PropertyTree::Property> JsonParser::ReadWord() {
    std::size_t start = position;
    while (position < text.size()) {
        char c = text[position];
        if (EndsValue(c) || Opens(c) || c == '"' || BlankLength()) break;
        ++position;
    }
    std::string_view word = text.substr(start, position - start);
    SkipToDelimiter();

    JsonObjectType type = JsonObjectType::String;
    if (word == "true" || word == "false") {
        type = JsonObjectType::Boolean;
    } else if (word == "null") {
        type = JsonObjectType::Null;
    } else if (JsonUtility::IsValidJsonNumber(word)) {
        type = JsonObjectType::Number;
    } else {
        Log::ErrorFormat(
            "The value {0} is not a proper unescaped value in JSON. This will throw exceptions in "
            "future updates",
            word);
    }
    return Make<JsonProperty>(std::string(word), type);
}

// Starts on the opening quote and ends behind the closing one. Stretches without escapes are
// copied whole, raw line breaks included.
std::string JsonParser::ReadQuoted() {
    std::string read;
    ++position;
    while (true) {
        std::size_t start = position;
        while (position < text.size() && text[position] != '"' && text[position] != '\\') ++position;
        if (position == text.size()) Fail(endsEarly);
        read.append(text, start, position - start);
        if (text[position++] == '"') return read;
        ReadEscape(read);
    }
}

void JsonParser::ReadEscape(std::string& read) {
    // The two strings run in parallel: n is at index 5 of the letters, and the line feed at index
    // 5 of the meanings.
    constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    if (position == text.size()) Fail(endsEarly);
    if (std::size_t known = letters.find(text[position]); known != letters.npos) {
        read += meanings[known];
        ++position;
        return;
    }
    if (char32_t letter = NextCodePoint(text, position); letter != 'u') {
        throw InvalidJsonFormatException(
            Format("The incoming character '{0}' ({1}) is not a valid escaped character!", AsText(letter),
                   std::uint32_t(letter)));
    }
    // Escapes in a row are decoded together, because two of them may be one character.
    std::u16string units(1, ReadCodeUnit());
    while (text.substr(position).starts_with("\\u")) {
        position += 2;
        units += ReadCodeUnit();
    }
    read += FromUtf16(units);
}

// Takes exactly four characters, but the digits among them may have blanks around them. Four
// hexadecimal digits reach at most FFFF, so they fit the unit.
char16_t JsonParser::ReadCodeUnit() {
    if (text.size() - position < 4) Fail(endsEarly);
    std::string_view written = text.substr(position, 4), digits = Trim(written);
    std::uint16_t unit = 0;
    auto [end, error] = std::from_chars(digits.begin(), digits.end(), unit, 16);
    if (error != std::errc() || end != digits.end()) {
        throw InvalidJsonFormatException(
            Format("The incoming unicode sequence '0x{0}' can not be parsed to an integer!", written));
    }
    position += 4;
    return unit;
}

// Drops what stands between a plain value and its delimiter, unless it looks like another value.
void JsonParser::SkipToDelimiter() {
    // Position stays on the delimiter for the caller. In [1 2], the 2 is dropped without a
    // message.
    for (char c = Peek(); !EndsValue(c); c = Peek()) {
        if (c == '"')
            Fail("Read a '\"' character, but currently parsing unenquoted value, this is not allowed!");
        if (Opens(c)) FailOnCharacter();
        ++position;
    }
}

// The length is in bytes, since a blank outside ASCII takes more than one. Position must be before
// the end of the text.
std::size_t JsonParser::BlankLength() const {
    auto c = static_cast<unsigned char>(text[position]);
    if (c < 0x80) return c == ' ' || (c >= '\t' && c <= '\r');
    std::size_t end = position;
    return IsWhiteSpace(NextCodePoint(text, end)) ? end - position : 0;
}

void JsonParser::SkipBlanks() {
    for (std::size_t length; position < text.size() && (length = BlankLength());) position += length;
}

// Running out of text throws here, which is why the loops that call this have no check for the
// end.
char JsonParser::Peek() {
    SkipBlanks();
    if (position == text.size()) Fail(endsEarly);
    return text[position];
}

void JsonParser::Fail(std::string_view what) const {
    // The excerpt starts up to 10 bytes before the position; the minimum keeps it from wrapping
    // below 0 near the start.
    std::string_view excerpt = text.substr(position - std::min<std::size_t>(position, 10), 30);
    throw InvalidJsonFormatException(Format("JSON error at '{0}' '{1}': {2}", position, excerpt, what));
}

void JsonParser::FailOnCharacter() const {
    if (text[position] == ':') Fail("Read a ':' character, but there is no key before it.");
    std::size_t at = position;
    Fail(Format("Read a '{0}' character, but because currently not parsing neither key, nor value, this is "
                "not allowed.",
                AsText(NextCodePoint(text, at))));
}

} // namespace Nembrio::Serialization
