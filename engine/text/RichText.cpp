/*
 * Splits text into characters and gives each the index of a look: size, style and color. Read
 * walks the text and hands every possible tag to ReadTag, which uses Open and Close to keep the
 * stack of open tags and the list of looks. The newest look is the current one while a tag is
 * open; otherwise look 0, made from the settings, applies. Characters of tags stay in the list,
 * marked as such, so that byte positions still match the text.
 */
#include "engine/text/RichText.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace engine {
namespace {

// Counts both angle brackets; without a '>' within this length the '<' is ordinary text.
constexpr std::size_t longestTag = 41; // bytes
constexpr float largestSize = 4000;    // pixels

struct NamedColor {
    std::string_view name;
    Color32 color;
};

constexpr NamedColor namedColors[] = {
    {"aqua", {0, 255, 255}},    {"black", {0, 0, 0}},           {"blue", {0, 0, 255}},
    {"brown", {165, 42, 42}},   {"cyan", {0, 255, 255}},        {"darkblue", {0, 0, 160}},
    {"fuchsia", {255, 0, 255}}, {"gray", {128, 128, 128}},      {"green", {0, 128, 0}},
    {"grey", {128, 128, 128}},  {"lightblue", {173, 216, 230}}, {"lime", {0, 255, 0}},
    {"magenta", {255, 0, 255}}, {"maroon", {128, 0, 0}},        {"navy", {0, 0, 128}},
    {"olive", {128, 128, 0}},   {"orange", {255, 165, 0}},      {"pink", {255, 192, 203}},
    {"purple", {128, 0, 128}},  {"red", {255, 0, 0}},           {"silver", {192, 192, 192}},
    {"teal", {0, 128, 128}},    {"white", {255, 255, 255}},     {"yellow", {255, 255, 0}},
};

std::optional<Color32> ReadColor(std::string_view text) {
    if (text.starts_with('#')) {
        std::optional<Color> color = Color::FromHex(text);
        return color ? std::optional(color->To32()) : std::nullopt;
    }
    for (const NamedColor& named : namedColors) {
        if (EqualsIgnoringCase(named.name, text)) return named.color;
    }
    return std::nullopt;
}

// Takes off one pair of equal quotes. A single quote sign, or two different ones, stays as it is.
std::string_view WithoutQuotes(std::string_view text) {
    bool isQuoted = text.size() >= 2 && (text[0] == '"' || text[0] == '\'') && text.back() == text[0];
    return isQuoted ? text.substr(1, text.size() - 2) : text;
}

} // namespace

void RichText::Read(std::string_view text, const TextSettings& settings) {
    characters.clear();
    looks.clear();
    open.clear();
    looks.push_back({settings.size, settings.style, settings.color.To32()});
    std::uint16_t look = 0;
    std::size_t tagEnd = 0;
    for (std::size_t position = 0; position < text.size();) {
        if (settings.isRich && position >= tagEnd && text[position] == '<') {
            // In "a<b>c" the tag starts at 1 and is 3 bytes long, so tagEnd is 4 and "c" is the
            // next plain character. For a tag that is not understood the length is 0, and its '<'
            // stays plain text.
            tagEnd = position + ReadTag(text.substr(position), settings);
            // In "a<b>c</b>d" the "c" has look 1, while "d" returns to look 0, although Close has
            // added a look 2.
            look = open.empty() ? 0 : std::uint16_t(looks.size() - 1);
        }
        RichCharacter& added = characters.emplace_back();
        added.byte = std::uint32_t(position);
        added.isTag = position < tagEnd;
        added.look = look;
        // This moves position on, so byte and isTag have to be taken before.
        added.code = NextCodePoint(text, position);
    }
}

// Answers the length of the tag in bytes, or 0 when it is not one; in that case neither looks nor
// open has changed.
std::size_t RichText::ReadTag(std::string_view text, const TextSettings& settings) {
    std::size_t end = text.substr(0, longestTag).find('>');
    if (end == std::string_view::npos) return 0;
    std::string_view tag = text.substr(1, end - 1);
    if (tag.starts_with('/')) return Close(tag.substr(1), end + 1);
    std::size_t equals = tag.find('=');
    std::string_view name = tag.substr(0, equals);
    std::string_view value = equals == std::string_view::npos ? "" : WithoutQuotes(tag.substr(equals + 1));
    // Starts from the current look, so nested tags add up: italic inside bold gives BoldItalic.
    TextLook look = looks.back();
    // Bold and italic take no value, so "<b=1>" is plain text.
    if (equals == std::string_view::npos && EqualsIgnoringCase(name, "b")) {
        look.style = FontStyle(int(look.style) | int(FontStyle::Bold));
        Open(Tag::Bold, look);
    } else if (equals == std::string_view::npos && EqualsIgnoringCase(name, "i")) {
        look.style = FontStyle(int(look.style) | int(FontStyle::Italic));
        Open(Tag::Italic, look);
    } else if (EqualsIgnoringCase(name, "size")) {
        std::optional<std::int32_t> size = ParseInt(value);
        if (!size || *size <= 0) return 0;
        // With a tagScale of 1.5, size 20 becomes 30 pixels.
        look.size = int(std::lround(std::clamp(float(*size) * settings.tagScale, 1.0f, largestSize)));
        Open(Tag::Size, look);
    } else if (EqualsIgnoringCase(name, "color")) {
        std::optional<Color32> color = ReadColor(value);
        if (!color) return 0;
        look.color = *color;
        // The opacity of the settings applies to colored parts too: at 0.5 an alpha of 255 becomes
        // 128.
        look.color.a = std::uint8_t(std::lround(float(color->a) * Clamp01(settings.color.a)));
        Open(Tag::Color, look);
    } else {
        return 0;
    }
    return end + 1;
}

void RichText::Open(Tag tag, const TextLook& look) {
    // Notes the look before the tag, to which Close returns; this must happen before the new one
    // is added.
    open.emplace_back(tag, std::uint16_t(looks.size() - 1));
    looks.push_back(look);
}

std::size_t RichText::Close(std::string_view name, std::size_t length) {
    // In the order of Tag, whose value is the index.
    constexpr std::string_view names[] = {"b", "i", "size", "color"};
    // Only the innermost open tag can be closed: in "<b><i></b>" the last tag is plain text.
    if (open.empty() || !EqualsIgnoringCase(name, names[std::size_t(open.back().first)])) return 0;
    // The earlier look is added again at the end instead of removing later ones, because
    // characters already read refer to those by index.
    looks.push_back(TextLook(looks[open.back().second]));
    open.pop_back();
    return length;
}

} // namespace engine
