/*
 * Makes objects from a property tree by following the tree and the class descriptions side by
 * side. Deserialize chooses a class, creates the object and has ReadObject fill it; Read handles
 * nested trees and returns to Deserialize for whatever is held by pointer. A tree keeps simple
 * entries and nested trees apart, so the simple ones are read first, whatever their order in the
 * text. Text that doesn't parse is logged and leaves a default, while a repeated map key throws
 * DeserializationException.
 */
#include "framework/core/serialization/JsonDeserializer.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/scene/NamedValues.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Attributes.h"
#include "framework/core/serialization/DeserializationException.h"
#include "framework/core/serialization/ICustomJsonSerialization.h"
#include "framework/core/serialization/IDeserializationCallback.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/serialization/JsonUtility.h"
#include "framework/core/serialization/StoredValues.h"

namespace Nembrio::Serialization {

using namespace engine;

namespace {

using engine::Kind;
using engine::Place;
using Property = PropertyTree::Property;

// Leaves the place untouched on failure; ReadText resets it then.
template <class T>
bool Store(T& place, const std::optional<T>& parsed) {
    if (parsed) place = *parsed;
    return parsed.has_value();
}

// Besides the usual forms: 1,000 and, as in accounts, (5) and 5- for -5.
template <class T>
std::optional<T> ParseFraction(std::string_view text,
                               std::optional<T> (*parse)(std::string_view, Thousands)) {
    if (std::optional<T> usual = parse(text, Thousands::Allowed)) return usual;
    // The currency sign goes first, so that Trim also removes a blank that stood between it and
    // the number.
    std::string number(Trim(engine::Replace(text, "¤", "")));
    if (number.starts_with('(') && number.ends_with(')')) {
        // "(1,000)" becomes "-1,000)" and then "-1,000".
        number.front() = '-';
        number.pop_back();
    } else if (number.ends_with('-') || number.ends_with('+')) {
        // Moves the last character to the front: "5-" becomes "-5".
        std::rotate(number.begin(), number.end() - 1, number.end());
    }
    return parse(number, Thousands::Allowed);
}

// Characters are written as their codes, so a bare 9 is the tab and not the digit.
std::optional<char16_t> ParseCharacter(std::string_view text, JsonObjectType kind) {
    std::u16string units = ToUtf16(text);
    // A quoted "9" is the digit. Longer text is read as a code in either case, so "65" gives A.
    if (units.size() == 1 && kind != JsonObjectType::Number) return units[0];
    std::optional<std::int32_t> code = ParseInt(text);
    // A code such as 65536 is refused, as the cast would wrap it to 0.
    return code && *code >= 0 && *code <= 0xFFFF ? std::optional(char16_t(*code)) : std::nullopt;
}

bool ParseEnumeration(Place value, std::string_view text) {
    const EnumerationMember* member = value.type->FindMember(text);
    // A member's name comes first. A number is taken as it is, even if no member has that value.
    std::optional<std::int32_t> number = member ? member->value : ParseInt(text);
    if (number) WriteEnumeration(*value.type, value.data, *number);
    return number.has_value();
}

// Puts text into a new object and sets the pointer only once the text has been parsed, so a
// failure leaves the pointer as it was. A pointer to Described takes any text as a string, so a
// bare 5 becomes "5". Classes that are not values can't be made from text.
bool ParseShared(Place pointer, const std::string& text, JsonObjectType kind) {
    const Class& declared = *pointer.type->Element();
    bool takesAll = &declared == &ClassOf<Described>();
    if (!takesAll && !declared.IsValue()) return false;
    Ref<Described> shared = CreateInstance(takesAll ? ClassOf<std::string>() : declared);
    return JsonDeserializer::TryParseValueType(ContentOf(*shared), text, kind) &&
           pointer.type->Pointer().set(pointer.data, shared.Get());
}

void Complain(std::string_view name, std::string_view text) {
    Log::ErrorFormat("Can't parse and match type for field: {0} with value '{1}'", name, text);
}

void ReadText(Place value, const std::string& text, JsonObjectType kind, std::string_view name) {
    if (JsonDeserializer::TryParseValueType(value, text, kind)) return;
    Complain(name, text);
    ResetToDefault(value);
}

// In a field, null in quotes is none too: a merge changes a value's text and leaves its kind.
void ReadField(Place value, const Property& property, std::string_view name) {
    if (property.Value() == "null") return ResetToDefault(value);
    ReadText(value, property.Value(), JsonProperty::TypeOf(property), name);
}

// In lists and maps, null is none only for what is not simple.
void ReadElement(Place value, const Property& property, std::string_view name) {
    JsonObjectType kind = JsonProperty::TypeOf(property);
    const Class& declared = DeclaredClass(*value.type);
    // Where a string or any object is declared, a quoted "null" stays that word and a bare one is
    // none. Simple types hand the word on to the parser.
    bool isText = kind == JsonObjectType::String &&
                  (&declared == &ClassOf<std::string>() || &declared == &ClassOf<Described>());
    if (property.Value() == "null" && !IsSimple(*value.type) && !isText) return ResetToDefault(value);
    ReadText(value, property.Value(), kind, name);
}

bool HoldsObjects(const Class& type) {
    return type.GetKind() == Kind::Reference && !type.Element()->IsValue();
}

// Removes null entries from a list of objects; other lists stay as they are.
void DropEmpty(Place list, std::string_view name) {
    const Class& type = *list.type->Element();
    if (!HoldsObjects(type)) return;
    // Here i is the position in the shrinking list and place the one in the data. For [a, null, b,
    // null] the log names 1 and 3, though the second removal happens at i = 2. After a removal i
    // stays, because the next entry has moved there.
    for (std::size_t place = 0, i = 0; i < list.Size(); ++place) {
        if (type.Pointer().get(list.Item(i).data)) {
            ++i;
            continue;
        }
        Log::ErrorFormat("Entry {0} of \"{1}\" is empty or unreadable and is left out.", place, name);
        list.type->Container().erase(list.data, i);
    }
}

const Class* TaggedClass(PropertyTree& tree) {
    Ref<Property>* tag = tree.Properties().Find(Json::EncodedTypeKey);
    return tag ? FindStoredClass((*tag)->Value()) : nullptr;
}

const Class& ChooseClass(const Class& declared, PropertyTree& tree) {
    // In a map the tag's key could be an ordinary entry, so it is not taken as a tag; ReadMap
    // reads it like the others.
    const Class* tagged = declared.GetKind() == Kind::Map ? nullptr : TaggedClass(tree);
    if (tagged) return FitOrDeclared(*tagged, declared);
    if (&declared != &ClassOf<Described>()) return declared;
    // With nothing but Described to go by, the shape of the tree decides: a list, or a map by text
    // that keeps the order.
    return tree.HasSequentialLayout ? ClassOf<std::vector<Ref<Described>>>()
                                    : ClassOf<OrderedMap<std::string, Ref<Described>>>();
}

} // namespace

Ref<Described> JsonDeserializer::Deserialize(const Class& declared, PropertyTree& tree) const {
    // Hands out the same tree, not a copy, so a later change to one is seen in the other.
    if (&declared == &ClassOf<PropertyTree>()) return Ref<Described>(&tree);
    Ref<Described> made = CreateInstance(ChooseClass(declared, tree));
    ReadObject(*made, tree);
    return made;
}

// Fills a value from text and returns false if that fails. The types with forms of their own come
// first, and the last steps are for optionals.
bool JsonDeserializer::TryParseValueType(Place value, const std::string& text, JsonObjectType kind) {
    const Class& type = *value.type;
    if (float* number = value.As<float>()) return Store(*number, ParseFraction<float>(text, ParseFloat));
    if (double* number = value.As<double>()) return Store(*number, ParseFraction<double>(text, ParseDouble));
    if (char16_t* character = value.As<char16_t>()) return Store(*character, ParseCharacter(text, kind));
    if (type.IsEnumeration()) return ParseEnumeration(value, text);
    if (IsPointer(type)) return ParseShared(value, text, kind);
    if (type.GetKind() != Kind::Optional) {
        // Reached only by types that no line above has taken. In a string the $ is ordinary text.
        bool isNamed = text.starts_with('$') && !value.As<std::string>(); // as in templates
        return isNamed ? NamedValues::Assign(text.substr(1), value) : value.AssignText(text);
    }
    // Parsed into a temporary first, so that an optional keeps its value when the text doesn't
    // fit.
    engine::Value parsed(type);
    Place inside{type.Element(), type.Container().insert(parsed.Data(), nullptr)};
    return TryParseValueType(inside, text, kind) && value.Assign(parsed);
}

void JsonDeserializer::Read(Place value, PropertyTree& tree, std::string_view name) const {
    const Class& type = *value.type;
    if (IsPointer(type)) {
        try {
            // Deserialize may throw before the pointer is set, so a failure leaves the pointer
            // with what it had.
            type.Pointer().set(value.data, Deserialize(*type.Element(), tree).Get());
        } catch (const DeserializationException& error) {
            auto isMarked = [](const Class* each) { return each->GetAttributes().Find<MayBeUnreadable>(); };
            // The error stops here only if one of the Ancestors() of the declared class carries
            // the mark. Otherwise it goes on to the caller and ends the whole reading.
            if (std::ranges::none_of(type.Element()->Ancestors(), isMarked)) throw;
            Log::ErrorFormat("\"{0}\" can't be read: {1}", name, error.what());
        }
        return;
    }
    // Without this, fields that the tree doesn't name would keep old values.
    ResetToDefault(value);
    if (type.GetKind() == Kind::Optional) {
        // The reset has emptied the optional. Inserting, for which an optional needs no key, gives
        // the place that is then read.
        return Read({type.Element(), type.Container().insert(value.data, nullptr)}, tree, name);
    }
    // A structure held in place can't become another class, so the class that FitOrDeclared
    // returns is not used.
    if (const Class* tagged = IsStructure(type) ? TaggedClass(tree) : nullptr) FitOrDeclared(*tagged, type);
    // Objects held in place go this way too, so that their custom reading and their callback
    // aren't passed over.
    if (Described* object = ObjectAt(value)) return ReadObject(*object, tree);
    ReadContent(value, tree, name);
}

void JsonDeserializer::ReadObject(Described& object, PropertyTree& tree) const {
    // Custom reading replaces all the rest: neither the fields are read here nor is
    // OnDeserialization called.
    if (auto* custom = dynamic_cast<ICustomJsonSerialization*>(&object)) {
        return custom->Deserialize(Ref<PropertyTree>(&tree));
    }
    ReadContent(ContentOf(object), tree, object.GetClass().Name());
    // Objects inside have had their call by now, as they were read with the content. An object
    // held by pointer is not yet in its holder at this point.
    if (auto* callback = dynamic_cast<IDeserializationCallback*>(&object)) callback->OnDeserialization();
}

void JsonDeserializer::ReadContent(Place value, PropertyTree& tree, std::string_view name) const {
    Kind kind = value.type->GetKind();
    if (IsStructure(*value.type)) return ReadFields(value, tree);
    if (kind == Kind::List || kind == Kind::Array) return ReadSequence(value, tree, name);
    if (kind == Kind::Map) return ReadMap(value, tree);
    // A nested tree where a simple value belongs. It is logged, and the value stays as it is.
    Complain(name, Json::GetJsonFromPropertyTree(tree));
}

// Fills fields by key. A key without a field is reported to onUnknownKey, if that is set, and is
// otherwise ignored; the class tag is no field and is not reported.
void JsonDeserializer::ReadFields(Place value, PropertyTree& tree) const {
    auto find = [&](const std::string& key) {
        const Field* field = JsonUtility::GetFieldForKey(*value.type, key);
        if (!field && onUnknownKey && key != Json::EncodedTypeKey) onUnknownKey(*value.type, key);
        return field ? Place{field->type, field->At(value.data)} : Place{};
    };
    for (auto& [key, property] : tree.Properties()) {
        Place field = find(key);
        // With passesOverNone, null leaves a reference to an object as it is instead of resetting
        // it.
        const bool isTakenOut =
            passesOverNone && property->Value() == "null" && field && HoldsObjects(*field.type);
        if (field && !isTakenOut) ReadField(field, *property, key);
    }
    for (auto& [key, inner] : tree.PropertyTrees()) {
        if (Place field = find(key)) Read(field, *inner, key);
    }
}

void JsonDeserializer::ReadSequence(Place sequence, PropertyTree& tree, std::string_view name) const {
    std::vector<JsonUtility::Item> items = JsonUtility::GetItems(tree);
    // Arrays of fixed length have no resize and keep their size. Of 5 items for an array of 3, the
    // first 3 are read and the rest dropped with a log entry.
    if (auto resize = sequence.type->Container().resize) resize(sequence.data, items.size());
    if (items.size() > sequence.Size()) {
        Log::ErrorFormat("{0} items don't fit into {1} of length {2}", items.size(), sequence.type->Name(),
                         sequence.Size());
        items.resize(sequence.Size());
    }
    for (std::size_t i = 0; i < items.size(); ++i) {
        std::string itemName = "array[" + std::to_string(i) + "]";
        if (items[i].property) ReadElement(sequence.Item(i), *items[i].property, itemName);
        if (items[i].tree) Read(sequence.Item(i), *items[i].tree, itemName);
    }
    // Only after all items are read, since removing one earlier would shift the places of those
    // that follow.
    if (passesOverNone && sequence.type->GetKind() == Kind::List) DropEmpty(sequence, name);
}

// Reads entries by key. Each entry is inserted first and then filled in place, before the next
// insertion could move it.
void JsonDeserializer::ReadMap(Place map, PropertyTree& tree) const {
    const ContainerOperations& entries = map.type->Container();
    auto add = [&](const std::string& text) {
        engine::Value key(*map.type->Key());
        // Keys count as quoted text, so the key "9" of a map by character is the digit and not the
        // tab.
        ReadText(key.AsPlace(), text, JsonObjectType::String, "key");
        // Compares parsed keys, not their texts. Two keys that can't be parsed both get the
        // default key, so the second one throws.
        if (entries.find(map.data, key.Data())) {
            throw DeserializationException("The key '" + text + "' is in the map already");
        }
        return Place{map.type->Element(), entries.insert(map.data, key.Data())};
    };
    for (auto& [key, property] : tree.Properties()) ReadElement(add(key), *property, "value");
    for (auto& [key, inner] : tree.PropertyTrees()) Read(add(key), *inner, "value");
}

} // namespace Nembrio::Serialization
