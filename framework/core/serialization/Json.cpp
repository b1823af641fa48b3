/*
 * Connects the parts that deal with JSON. Values become compact text through JsonSerializer; text
 * becomes a PropertyTree through JsonParser, and JsonDeserializer makes objects from such a tree.
 * Pretty printing is a second pass over the finished compact text. Escape and Enquote are separate
 * steps, so a text with special characters needs Escape first.
 */
#include "framework/core/serialization/Json.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/serialization/ICustomJsonSerialization.h"
#include "framework/core/serialization/JsonDeserializer.h"
#include "framework/core/serialization/JsonParser.h"
#include "framework/core/serialization/JsonSerializer.h"
#include "framework/core/serialization/JsonUtility.h"

namespace Nembrio::Serialization {

using namespace engine;

namespace {

// Control characters, and those that can't be seen or that change the direction of a line.
bool NeedsCode(char32_t c) {
    // Plain ASCII is decided here, without the search. 0x7F itself is left to the first range.
    if (c < 0x7F) return c < 0x20;
    constexpr std::pair<char32_t, char32_t> ranges[] = {
        {0x7F, 0x9F},     {0xAD, 0xAD},     {0x600, 0x604},   {0x70F, 0x70F},   {0x17B4, 0x17B5},
        {0x200C, 0x200F}, {0x2028, 0x202F}, {0x2060, 0x206F}, {0xFEFF, 0xFEFF}, {0xFFF0, 0xFFFF}};
    return std::ranges::any_of(ranges, [c](auto range) { return c >= range.first && c <= range.second; });
}

std::string InForm(std::string compact, bool pretty) {
    return pretty ? JsonUtility::PrettyPrintJson(compact) : compact;
}

} // namespace

DESCRIBE(ICustomJsonSerialization) {}

std::string Json::SerializeToString(engine::Place value, bool pretty) {
    return InForm(JsonSerializer::Serialize(value), pretty);
}

Ref<Described> Json::DeserializeFromPropertyTree(const Class& type, const Ref<PropertyTree>& tree) {
    if (tree) return JsonDeserializer().Deserialize(type, *tree);
    Exceptions::Throw(std::invalid_argument("Property tree cannot be null"));
    return nullptr;
}

Ref<PropertyTree> Json::GetPropertyTreeFromJson(std::string_view text) {
    return JsonParser::Parse(text);
}

std::string Json::GetJsonFromPropertyTree(PropertyTree& tree, bool pretty) {
    return InForm(JsonSerializer::Serialize(tree), pretty);
}

std::string Json::Escape(std::string_view text) {
    // Both lists run in parallel: the tab is at index 3 in the first, and index 3 of the second is
    // the t for \t.
    constexpr std::u32string_view special = U"\"\\\b\t\n\f\r";
    constexpr std::string_view letters = "\"\\btnfr";
    std::string escaped;
    escaped.reserve(text.size());
    // Goes by whole code points, as the ranges in NeedsCode can't be tested on single bytes of
    // UTF-8.
    for (char32_t c : CodePoints(text)) {
        if (std::size_t known = special.find(c); known != special.npos) {
            escaped.append({'\\', letters[known]});
        } else if (NeedsCode(c)) {
            escaped += Format("\\u{0:x4}", std::uint32_t(c));
        } else {
            AppendCodePoint(escaped, c);
        }
    }
    return escaped;
}

std::string Json::Enquote(std::string_view text) {
    return std::string(1, '"').append(text).append(1, '"');
}

} // namespace Nembrio::Serialization
