#pragma once

#include "framework/core/config/PropertyTree.h"

namespace Nembrio::Serialization {

// What those who read and write JSON have in common.
class JsonUtility {
public:
    static constexpr int MaxDepth = 128; // of objects and arrays in one another

    // One place of a sequence: a value, a tree, or neither where the indices have a gap.
    struct Item {
        PropertyTree::Property* property = nullptr;
        PropertyTree* tree = nullptr;
    };
    // By index. Entries whose key is no index, or one far behind the end, come last.
    static std::vector<Item> GetItems(PropertyTree& sequence);
    static std::optional<std::size_t> ParseIndex(std::string_view key);

    static bool IsSerializable(const engine::Field& field);
    // The serializable field of this name, else the one with this alias.
    static const engine::Field* GetFieldForKey(const engine::Class& type, std::string_view key);

    static bool IsValidJsonNumber(std::string_view text);
    static std::string PrettyPrintJson(std::string_view compact);
};

} // namespace Nembrio::Serialization
