#pragma once

#include "framework/core/config/PropertyTree.h"

namespace Nembrio::Serialization {

// Writes one described value, or one tree, as compact JSON. Throws std::runtime_error when it nests deeper
// than can be read back, as every cycle of objects does.
class JsonSerializer {
public:
    static std::string Serialize(engine::Place value);
    static std::string Serialize(PropertyTree& tree);

    // A number, boolean, character, date or enumeration value, without quotes.
    static std::string ObjectValueToString(engine::Place simple);

private:
    // The field is the one that holds the value; items and entries have none.
    void Write(engine::Place value, const engine::Field* field);
    void WriteObject(engine::Described& object, const engine::Class& declared, const engine::Field* field);
    void WriteContent(engine::Place value, const engine::Class& declared, const engine::Field* field);
    void WriteSimple(engine::Place value, const engine::Field* field);
    void WriteFields(engine::Place value, bool withType);
    void WriteSequence(engine::Place sequence);
    void WriteMap(engine::Place map);
    void WriteTree(PropertyTree& tree);
    void WriteProperty(const PropertyTree::Property& property);

    void Open(char bracket);
    void Close(char bracket);
    void BeginItem();
    void BeginMember(std::string_view key);
    void WriteQuoted(std::string_view value);

    std::string text;
    int depth = 0;
};

} // namespace Nembrio::Serialization
