#pragma once

#include "framework/core/properties/SmartProperty.h"

namespace Nembrio::Serialization {

enum class JsonObjectType : std::int32_t {
    String = 0,
    Object = 1,
    Number = 2,
    Boolean = 3,
    Array = 4,
    Null = 5
};

// A value of a parsed tree that remembers what kind of JSON it was.
class JsonProperty : public SmartProperty<std::string> {
public:
    explicit JsonProperty(std::string value, JsonObjectType type = JsonObjectType::String)
        : SmartProperty(std::move(value)), ObjectType(type), EnquoteValue(type == JsonObjectType::String) {}

    // Other properties count as texts.
    static JsonObjectType TypeOf(const SmartProperty<std::string>& property) {
        auto* parsed = dynamic_cast<const JsonProperty*>(&property);
        return parsed ? parsed->ObjectType : JsonObjectType::String;
    }

    JsonObjectType ObjectType;
    bool EnquoteValue;
};

} // namespace Nembrio::Serialization
