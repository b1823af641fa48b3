#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/reflect/Class.h"

namespace Nembrio::Serialization {

// Marks a field that editing tools don't show.
struct HideInInspector {};

struct SchemaTypes {
    static constexpr std::string_view Object = "object", Array = "array", Enum = "enum", String = "string",
                                      Decimal = "decimal", Boolean = "boolean", Integer = "integer";
};

// A root, a field or the items of a list.
struct SchemaFieldDefinition {
    std::vector<const engine::Class*> possibleTypes;
    std::vector<std::string> possibleTypesId; // their keys in Schema::types
    std::string title;                        // of roots
    const engine::Field* fieldInfo = nullptr; // none for roots
    bool hideInInspector = false;
    bool isGeneric = false; // abstract: the value names its class
};

struct SchemaTypeDefinition {
    virtual ~SchemaTypeDefinition() = default;

    std::string_view type;    // one of SchemaTypes
    std::string assemblyType; // the name of the class; empty for texts, numbers and booleans
};

struct ArraySchemaTypeDefinition : SchemaTypeDefinition {
    SchemaFieldDefinition element;
};

struct ComplexSchemaTypeDefinition : SchemaTypeDefinition {
    engine::OrderedMap<std::string, SchemaFieldDefinition> properties;
};

struct EnumSchemaTypeDefinition : SchemaTypeDefinition {
    std::string_view insertType = SchemaTypes::Integer;
    engine::OrderedMap<std::string, std::string> values; // numbers by name
};

// The shapes of JSON that some classes are written in. Each question is answered with none when it has no
// answer.
struct Schema {
    const SchemaTypeDefinition* GetTypeDefinition(const engine::Class& type) const;
    const SchemaTypeDefinition* GetTypeDefinitionForRef(std::string_view reference) const;
    // Without an owner, the root of this name. For a list, its items.
    const SchemaFieldDefinition* GetFieldDefinition(std::string_view name,
                                                    const engine::Class* owner = nullptr) const;

    engine::OrderedMap<std::string, SchemaFieldDefinition> fields; // the roots
    engine::OrderedMap<std::string, std::shared_ptr<SchemaTypeDefinition>> types;
};

// Describes classes, and all that they hold, for tools that edit their JSON.
class JsonSchemaGenerator {
public:
    static Schema Generate(const engine::Class& root);
    static Schema Generate(const engine::OrderedMap<std::string, const engine::Class*>& roots);

    static std::string GetTypeRefForType(const engine::Class& type); // "int", "List<Ns.Name>", "Ns.Name[]"
};

} // namespace Nembrio::Serialization
