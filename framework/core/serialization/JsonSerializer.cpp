/*
 * Appends JSON to one growing text while walking a described value or a tree. Write unwraps
 * optionals and pointers, then sends objects to WriteObject and the rest to WriteContent, which
 * goes on to simple values, fields, items or entries; the last three call Write again for what
 * they hold. Open and Close keep the depth, and BeginItem sets commas by the last character
 * written, so brackets and members must go through these helpers.
 */
#include "framework/core/serialization/JsonSerializer.h"

#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Attributes.h"
#include "framework/core/serialization/ICustomJsonSerialization.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/serialization/JsonProperty.h"
#include "framework/core/serialization/JsonUtility.h"
#include "framework/core/serialization/StoredValues.h"

namespace Nembrio::Serialization {

using namespace engine;

namespace {

using engine::Kind;
using engine::Place;

bool CanStandBare(std::string_view text) {
    return text == "true" || text == "false" || text == "null" || JsonUtility::IsValidJsonNumber(text);
}

// True if the field that holds the value carries the attribute, or if one of the classes in
// Ancestors does. The field may be null.
template <class A>
bool IsMarked(const Class& type, const Field* field) {
    if (field && field->attributes.Find<A>()) return true;
    return std::ranges::any_of(type.Ancestors(), [](const Class* c) { return c->GetAttributes().Find<A>(); });
}

} // namespace

std::string JsonSerializer::Serialize(Place value) {
    JsonSerializer serializer;
    if (!value) return "null";
    serializer.Write(value, nullptr);
    return std::move(serializer.text);
}

std::string JsonSerializer::Serialize(PropertyTree& tree) {
    JsonSerializer serializer;
    serializer.WriteTree(tree);
    return std::move(serializer.text);
}

// A character becomes its code, so A gives 65.
std::string JsonSerializer::ObjectValueToString(Place simple) {
    if (bool* flag = simple.As<bool>()) return *flag ? "true" : "false";
    if (char16_t* character = simple.As<char16_t>()) return std::to_string(unsigned(*character));
    return TextOfValue(*simple.type, simple.data);
}

// Null pointers and empty optionals become null. The class that the place declares goes along, so
// that WriteContent can compare it with the class of the actual object.
void JsonSerializer::Write(Place value, const Field* field) {
    const Class& type = *value.type;
    if (type.GetKind() == Kind::Optional && value.Size() > 0) return Write(value.Inside(), field);
    Described* object = IsPointer(type) ? type.Pointer().get(value.data) : ObjectAt(value);
    if (object) {
        WriteObject(*object, DeclaredClass(type), field);
    } else if (IsPointer(type) || type.GetKind() == Kind::Optional) {
        text += "null";
    } else {
        WriteContent(value, type, field);
    }
}

// The order matters: a tree is written as it stands, an object with its own JSON form supplies a
// tree, and only the others go by their content.
void JsonSerializer::WriteObject(Described& object, const Class& declared, const Field* field) {
    if (auto* tree = dynamic_cast<PropertyTree*>(&object)) return WriteTree(*tree);
    if (auto* custom = dynamic_cast<ICustomJsonSerialization*>(&object))
        return WriteTree(*custom->Serialize());
    WriteContent(ContentOf(object), declared, field);
}

void JsonSerializer::WriteContent(Place value, const Class& declared, const Field* field) {
    const Class& type = *value.type;
    if (IsSimple(type)) return WriteSimple(value, field);
    if (IsStructure(type)) {
        // An object of another class than the declared one carries its type name, because the
        // declaration alone wouldn't tell a reader which class to make.
        return WriteFields(value, &type != &declared || IsMarked<EncodeInstanceTypeToJson>(type, field));
    }
    if (type.GetKind() == Kind::Map) return WriteMap(value);
    if (type.GetKind() == Kind::List || type.GetKind() == Kind::Array) return WriteSequence(value);
    Log::ErrorFormat("The class of the value with key '{0}' is not described", field ? field->name : "");
    // The key may already be written, so some value has to follow it.
    text += "null";
}

void JsonSerializer::WriteSimple(Place value, const Field* field) {
    // Strings leave first, so a text such as 12 or true keeps its quotes.
    if (std::string* plain = value.As<std::string>()) return WriteQuoted(*plain);
    bool isQuoted = IsMarked<SerializeToJsonAsString>(*value.type, field);
    std::string written = value.type->IsEnumeration() && !isQuoted
                              ? std::to_string(ReadEnumeration(*value.type, value.data))
                              : ObjectValueToString(value);
    if (isQuoted || !CanStandBare(written)) return WriteQuoted(written); // dates, and numbers such as NaN
    text += written;
}

void JsonSerializer::WriteFields(Place value, bool withType) {
    Open('{');
    if (withType) {
        BeginMember(Json::EncodedTypeKey);
        WriteQuoted(value.type->StoredName());
    }
    for (const Field& field : value.type->Fields()) {
        if (!JsonUtility::IsSerializable(field)) continue;
        auto* other = field.attributes.Find<SerializeToJsonAs>();
        BeginMember(other ? other->alias : field.name);
        Write({field.type, field.At(value.data)}, &field);
    }
    Close('}');
}

void JsonSerializer::WriteSequence(Place sequence) {
    Open('[');
    for (std::size_t i = 0, count = sequence.Size(); i < count; ++i) {
        BeginItem();
        // Without a field, attributes on the one that holds the sequence don't reach its items;
        // those of the item's class still do.
        Write(sequence.Item(i), nullptr);
    }
    Close(']');
}

// Keys become quoted text: the number 3 with the value true gives {"3":true}. Other than simple
// keys are refused before the bracket opens, so null stands for the whole map.
void JsonSerializer::WriteMap(Place map) {
    const Class& keyType = *map.type->Key();
    if (!IsSimple(keyType)) {
        Log::ErrorFormat("Type {0} can't be used as a key in serialized dictionary!", keyType.Name());
        text += "null";
        return;
    }
    Open('{');
    map.type->Container().visit(map.data, [&](const void* key, void* value) {
        BeginMember(ObjectValueToString({&keyType, const_cast<void*>(key)}));
        Write({map.type->Element(), value}, nullptr);
    });
    Close('}');
}

// In an array a missing index becomes null, so the keys 0 and 2 give three items. In an object the
// plain properties come before the inner trees, even if they were mixed when read.
void JsonSerializer::WriteTree(PropertyTree& tree) {
    if (tree.HasSequentialLayout) {
        Open('[');
        for (JsonUtility::Item item : JsonUtility::GetItems(tree)) {
            BeginItem();
            if (item.property) WriteProperty(*item.property);
            if (item.tree) WriteTree(*item.tree);
            if (!item.property && !item.tree) text += "null";
        }
        return Close(']');
    }
    Open('{');
    for (auto& [key, property] : tree.Properties()) {
        BeginMember(key);
        WriteProperty(*property);
    }
    for (auto& [key, inner] : tree.PropertyTrees()) {
        BeginMember(key);
        WriteTree(*inner);
    }
    Close('}');
}

// A parsed number keeps its own text, so 1.50 doesn't turn into 1.5.
void JsonSerializer::WriteProperty(const PropertyTree::Property& property) {
    auto* parsed = dynamic_cast<const JsonProperty*>(&property);
    // A merge may have put a text where a number was.
    if (!parsed || parsed->EnquoteValue || !CanStandBare(property.Value()))
        return WriteQuoted(property.Value());
    text += property.Value();
}

void JsonSerializer::Open(char bracket) {
    if (++depth > JsonUtility::MaxDepth) {
        throw std::runtime_error(
            "Objects that hold one another in a cycle, or too deep, can't be written as JSON");
    }
    text += bracket;
}

void JsonSerializer::Close(char bracket) {
    --depth;
    text += bracket;
}

// No comma is due right behind an opening bracket. One inside a text can't mislead this, as a
// written text ends with its quote. Open must have run before, since back needs a character.
void JsonSerializer::BeginItem() {
    if (text.back() != '[' && text.back() != '{') text += ',';
}

void JsonSerializer::BeginMember(std::string_view key) {
    BeginItem();
    WriteQuoted(key);
    text += ':';
}

// Escaping comes first; the other way round, the enclosing quotes would be escaped too.
void JsonSerializer::WriteQuoted(std::string_view value) {
    text += Json::Enquote(Json::Escape(value));
}

} // namespace Nembrio::Serialization
