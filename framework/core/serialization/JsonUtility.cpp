/*
 * Holds the rules for JSON trees and texts: which keys are array indices, which fields take part
 * and under which names, what counts as a number, and how compact text is broken into lines.
 */
#include "framework/core/serialization/JsonUtility.h"

#include "framework/core/serialization/Attributes.h"

#include <charconv>

namespace Nembrio::Serialization {

using namespace engine;

// Items land at the index that their key names, and unused places stay empty. Keys that are no
// index, or one too far out, follow at the end: with 3 entries, 1002 is the highest index taken.
// The items only point into the tree, so it must outlive them.
std::vector<JsonUtility::Item> JsonUtility::GetItems(PropertyTree& sequence) {
    constexpr std::size_t mostGaps = 1000; // so that one key can't ask for all memory
    std::size_t count = sequence.Properties().Size() + sequence.PropertyTrees().Size();
    std::vector<Item> items, others;
    items.reserve(count);
    auto place = [&](std::string_view key, Item item) {
        std::optional<std::size_t> index = ParseIndex(key);
        if (!index || *index >= count + mostGaps) return others.push_back(item);
        if (*index >= items.size()) items.resize(*index + 1);
        items[*index] = item;
    };
    for (auto& [key, property] : sequence.Properties()) place(key, {.property = property.Get()});
    for (auto& [key, tree] : sequence.PropertyTrees()) place(key, {.tree = tree.Get()});
    items.insert(items.end(), others.begin(), others.end());
    return items;
}

std::optional<std::size_t> JsonUtility::ParseIndex(std::string_view key) {
    // A leading zero is refused so that 1 and 01 can't name the same place.
    if (key.size() > 1 && key[0] == '0') return std::nullopt;
    std::size_t index = 0;
    auto [end, error] = std::from_chars(key.begin(), key.end(), index);
    return error == std::errc() && end == key.end() ? std::optional(index) : std::nullopt;
}

bool JsonUtility::IsSerializable(const Field& field) {
    // This attribute wins, even over SerializeToJson on the same field.
    if (field.attributes.Find<DontSerializeToJson>()) return false;
    return field.isStored || field.attributes.Find<SerializeToJson>();
}

// Names are tried on all fields before aliases, so the alias of an earlier field can't take the
// key that is a later field's name.
const Field* JsonUtility::GetFieldForKey(const Class& type, std::string_view key) {
    for (const Field& field : type.Fields()) {
        if (field.name == key && IsSerializable(field)) return &field;
    }
    for (const Field& field : type.Fields()) {
        auto* other = field.attributes.Find<SerializeToJsonAs>();
        if ((field.IsCalled(key) || (other && other->alias == key)) && IsSerializable(field)) return &field;
    }
    return nullptr;
}

// Eats the text piece by piece, and anything left over makes it invalid. So 01 fails because the 1
// remains, 1. because no digit follows the point, and -0.5e+3 passes.
bool JsonUtility::IsValidJsonNumber(std::string_view text) {
    auto skip = [&](std::string_view oneOf) {
        bool found = !text.empty() && oneOf.find(text[0]) != oneOf.npos;
        if (found) text.remove_prefix(1);
        return found;
    };
    auto skipDigits = [&] {
        std::size_t before = text.size();
        while (!text.empty() && text[0] >= '0' && text[0] <= '9') text.remove_prefix(1);
        return text.size() < before;
    };
    skip("-");
    if (!skip("0") && !skipDigits()) return false;
    if (skip(".") && !skipDigits()) return false;
    if (skip("eE")) {
        skip("+-");
        if (!skipDigits()) return false;
    }
    return text.empty();
}

std::string JsonUtility::PrettyPrintJson(std::string_view compact) {
    std::string pretty;
    int level = 0;
    bool isQuoted = false, isEscaped = false;
    // Stray closing brackets can push the level below 0, which would be a huge count for append.
    auto breakLine = [&] { pretty.append(1, '\n').append(std::max(level, 0), '\t'); };
    for (char c : compact) {
        // The quote is judged by the flag from the character before it, so this comes before the
        // update. In "a\\" the second backslash clears the flag, and the last quote closes the
        // text.
        if (c == '"' && !isEscaped) isQuoted = !isQuoted;
        isEscaped = c == '\\' && !isEscaped;
        if (!isQuoted && (c == '}' || c == ']')) {
            --level;
            breakLine();
        }
        pretty += c;
        if (isQuoted) continue;
        if (c == '{' || c == '[') ++level;
        if (c == '{' || c == '[' || c == ',') breakLine();
        if (c == ':') pretty += ' ';
    }
    return pretty;
}

} // namespace Nembrio::Serialization
