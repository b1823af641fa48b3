#pragma once

#include "framework/core/config/PropertyTree.h"
#include "framework/core/serialization/JsonProperty.h"

namespace Nembrio::Serialization {

// Makes described values from parsed JSON. What doesn't convert is logged and costs only its own field.
class JsonDeserializer {
public:
    // Hears of each key that no field takes.
    std::function<void(const engine::Class& owner, const std::string& key)> onUnknownKey;
    // For settings, of which a patch may have taken out any object: lists then have no gaps, and a field
    // keeps what its class has made. In a save, none may be a free place.
    bool passesOverNone = false;

    // An object of the declared class, or of the one that the tree names if that fits. Throws
    // DeserializationException where none can be made.
    engine::Ref<engine::Described> Deserialize(const engine::Class& declared, PropertyTree& tree) const;

    // False when the text is no value of the place's class; the place then is as it was.
    static bool TryParseValueType(engine::Place value, const std::string& text,
                                  JsonObjectType kind = JsonObjectType::String);

private:
    // The name is for messages.
    void Read(engine::Place value, PropertyTree& tree, std::string_view name) const;
    void ReadObject(engine::Described& object, PropertyTree& tree) const;
    void ReadContent(engine::Place value, PropertyTree& tree, std::string_view name) const;
    void ReadFields(engine::Place value, PropertyTree& tree) const;
    void ReadSequence(engine::Place sequence, PropertyTree& tree, std::string_view name) const;
    void ReadMap(engine::Place map, PropertyTree& tree) const;
};

} // namespace Nembrio::Serialization
