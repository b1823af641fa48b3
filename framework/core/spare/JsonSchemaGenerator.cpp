/*
 * Walks classes by reflection and builds a Schema of their JSON. Generate makes a root field for
 * each class; DefineField lists the classes that a value may have, and DefineType enters them in
 * Schema::types and calls DefineField again for items and properties. Fields refer to types by
 * key, so a class used in many places is described once. The queries of Schema find types by the
 * same keys, which come from GetTypeRefForType.
 */
#include "framework/core/spare/JsonSchemaGenerator.h"

#include "framework/core/logging/Log.h"
#include "framework/core/serialization/JsonUtility.h"
#include "framework/core/serialization/StoredValues.h"
#include "framework/core/utilities/ReflectionUtility.h"

namespace Nembrio::Serialization {

using namespace engine;

namespace {

using engine::Kind;

// Empty for all but texts, numbers and booleans.
std::string_view PlainTypeOf(const Class& type) {
    if (IsOneOf<std::string, char16_t>(type)) return SchemaTypes::String;
    if (IsOneOf<float, double>(type)) return SchemaTypes::Decimal;
    if (IsOneOf<bool>(type)) return SchemaTypes::Boolean;
    return IsInteger(type) ? SchemaTypes::Integer : "";
}

template <class Definition>
Definition& Enter(Schema& schema, const Class& type, std::string_view kind) {
    auto definition = std::make_shared<Definition>();
    definition->type = kind;
    if (PlainTypeOf(type).empty()) definition->assemblyType = type.Name();
    // The map shares ownership of the definition, so the returned reference stays valid while
    // nested types are added.
    schema.types.Add(JsonSchemaGenerator::GetTypeRefForType(type), definition);
    return *definition;
}

void DefineType(Schema& schema, const Class& type, const Field* field);

SchemaFieldDefinition DefineField(Schema& schema, const Class& type, const Field* field) {
    const Class& declared = DeclaredClass(type);
    SchemaFieldDefinition definition;
    definition.fieldInfo = field;
    definition.hideInInspector = field && field->attributes.Find<HideInInspector>();
    // Only a field can be generic. An abstract root is listed as its own single possible type,
    // while an abstract field gets the classes that inherit from it.
    definition.isGeneric = field && declared.IsAbstract();
    definition.possibleTypes = definition.isGeneric ? Utility::ReflectionUtility::GetInheritingTypes(declared)
                                                    : std::vector{&declared};
    for (const Class* possible : definition.possibleTypes) {
        definition.possibleTypesId.push_back(JsonSchemaGenerator::GetTypeRefForType(*possible));
        DefineType(schema, *possible, field);
    }
    return definition;
}

// A class is entered before what it holds, so that one that holds itself comes to an end.
void DefineType(Schema& schema, const Class& type, const Field* field) {
    // For a class Node with a list of Node: Node is entered, then the list, whose item finds Node
    // here and stops.
    if (schema.GetTypeDefinition(type)) return;
    if (std::string_view plain = PlainTypeOf(type); !plain.empty()) {
        Enter<SchemaTypeDefinition>(schema, type, plain);
    } else if (type.GetKind() == Kind::List || type.GetKind() == Kind::Array) {
        auto& array = Enter<ArraySchemaTypeDefinition>(schema, type, SchemaTypes::Array);
        // The items are given the list's own field, so its attributes and the rule for abstract
        // classes hold for them too.
        array.element = DefineField(schema, *type.Element(), field);
    } else if (type.IsEnumeration()) {
        auto& enumeration = Enter<EnumSchemaTypeDefinition>(schema, type, SchemaTypes::Enum);
        for (const auto& [name, value] : type.Members()) enumeration.values.Add(name, std::to_string(value));
    } else if (type.GetKind() != Kind::Unknown) {
        auto& object = Enter<ComplexSchemaTypeDefinition>(schema, type, SchemaTypes::Object);
        for (const Field& own : type.Fields()) {
            if (JsonUtility::IsSerializable(own))
                object.properties.Add(own.name, DefineField(schema, *own.type, &own));
        }
    } else {
        // Nothing is entered, so the key that DefineField has stored for this type leads to no
        // definition.
        Log::Error("UNKNOWN TYPE");
    }
}

} // namespace

const SchemaTypeDefinition* Schema::GetTypeDefinition(const Class& type) const {
    return GetTypeDefinitionForRef(JsonSchemaGenerator::GetTypeRefForType(type));
}

const SchemaTypeDefinition* Schema::GetTypeDefinitionForRef(std::string_view reference) const {
    auto* found = types.Find(reference);
    return found ? found->get() : nullptr;
}

const SchemaFieldDefinition* Schema::GetFieldDefinition(std::string_view name, const Class* owner) const {
    if (!owner) return fields.Find(name);
    const SchemaTypeDefinition* definition = GetTypeDefinition(*owner);
    // The items of a list share one definition, so the name is ignored.
    if (auto* array = dynamic_cast<const ArraySchemaTypeDefinition*>(definition)) return &array->element;
    auto* object = dynamic_cast<const ComplexSchemaTypeDefinition*>(definition);
    // A cast of null gives null, so an unknown owner ends in none just as an enumeration or a
    // plain type does.
    return object ? object->properties.Find(name) : nullptr;
}

Schema JsonSchemaGenerator::Generate(const Class& root) {
    // The root is found by its full name, while its title is the short one.
    return Generate({{root.Name(), &root}});
}

Schema JsonSchemaGenerator::Generate(const OrderedMap<std::string, const Class*>& roots) {
    Schema schema;
    for (const auto& [name, type] : roots) {
        SchemaFieldDefinition root = DefineField(schema, *type, nullptr);
        root.title = type->ShortName();
        schema.fields.Add(name, std::move(root));
    }
    return schema;
}

std::string JsonSchemaGenerator::GetTypeRefForType(const Class& type) {
    // Entering and looking up a type must give the same key; a list of int gives "List<int>" both
    // times.
    return type.GetKind() == Kind::List ? "List<" + DeclaredClass(*type.Element()).Name() + ">" : type.Name();
}

} // namespace Nembrio::Serialization
