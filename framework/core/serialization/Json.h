#pragma once

#include "engine/base/Ref.h"
#include "engine/reflect/Value.h"
#include "framework/core/config/PropertyTree.h"

namespace Nembrio::Serialization {

// Text that is no JSON, or that nests too deep.
class InvalidJsonFormatException : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Writes any described value as JSON and reads it back. Each stored field is one entry; an object whose class
// is not the declared one says so in "core_InstanceType".
//
//     std::string text = Json::SerializeToString(quests);
//     engine::Ref<std::vector<Quest>> quests = Json::DeserializeFromString<std::vector<Quest>>(text);
//
// Data from other servers is for engine::JsonValue.
class Json {
public:
    static constexpr std::string_view EncodedTypeKey = "core_InstanceType";

    template <class T>
    static std::string SerializeToString(const T& value, bool pretty = false) {
        return SerializeToString(engine::PlaceOf(value), pretty);
    }
    static std::string SerializeToString(engine::Place value, bool pretty = false);
    template <class T>
    static engine::Ref<PropertyTree> SerializeToPropertyTree(const T& value) {
        return GetPropertyTreeFromJson(SerializeToString(value));
    }

    // Values that don't fit their field are logged and leave its type's default.
    template <class T>
    static engine::Ref<T> DeserializeFromString(std::string_view text) {
        return DeserializeFromPropertyTree<T>(GetPropertyTreeFromJson(text));
    }
    template <class T>
    static engine::Ref<T> DeserializeFromPropertyTree(const engine::Ref<PropertyTree>& tree) {
        return engine::As<T>(DeserializeFromPropertyTree(engine::ClassOf<T>(), tree));
    }
    static engine::Ref<engine::Described> DeserializeFromPropertyTree(const engine::Class& type,
                                                                      const engine::Ref<PropertyTree>& tree);

    // Numbers keep their text. Throws InvalidJsonFormatException.
    static engine::Ref<PropertyTree> GetPropertyTreeFromJson(std::string_view text);
    static std::string GetJsonFromPropertyTree(PropertyTree& tree, bool pretty = false);

    static std::string Escape(std::string_view text);
    static std::string Enquote(std::string_view text); // escapes nothing
};

} // namespace Nembrio::Serialization
