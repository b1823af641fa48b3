/*
 * Sorts described classes by how they are stored, settles which class named in stored data may
 * fill a declared place, and creates, copies and resets what lies there. A class found by
 * FindStoredClass still has to pass Fit, which weighs it against the declared one. Values that can
 * be assigned whole go through their ValueOperations, while objects are walked field by field, so
 * that only their stored fields change.
 */
#include "framework/core/serialization/StoredValues.h"

#include "framework/core/logging/Log.h"
#include "framework/core/serialization/DeserializationException.h"
#include "framework/core/utilities/ReflectionUtility.h"

namespace Nembrio::Serialization {

using namespace engine;
using engine::Kind;
using engine::Place;

bool IsInteger(const Class& type) {
    return IsOneOf<std::int32_t, std::uint32_t, std::int64_t, std::uint64_t, std::int16_t, std::uint16_t,
                   std::int8_t, std::uint8_t>(type);
}

bool IsSimple(const Class& type) {
    // A class of Kind::Simple that has fields, such as a vector, is left to IsStructure.
    return type.IsEnumeration() || (type.GetKind() == Kind::Simple && type.Fields().empty());
}

bool IsStructure(const Class& type) {
    return type.IsObject() || type.GetKind() == Kind::Record || !type.Fields().empty();
}

bool IsPointer(const Class& type) {
    return type.GetKind() == Kind::Reference || type.GetKind() == Kind::Handle;
}

// Unwraps until neither pointer nor optional is left: an optional of a Ref to X gives first the
// Ref, then X.
const Class& DeclaredClass(const Class& type) {
    return IsPointer(type) || type.GetKind() == Kind::Optional ? DeclaredClass(*type.Element()) : type;
}

const Class* FindStoredClass(std::string_view name) {
    constexpr std::size_t longestName = 1024; // also bounds how deep generics nest
    // A name of 1024 characters still passes; a longer one gives none without a log entry.
    if (name.size() > longestName) return nullptr;
    try {
        return Utility::ReflectionUtility::GetTypeIncludingFormerNames(name);
    } catch (const std::invalid_argument& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

// When only the names agree, the declared class is returned, because the place is laid out for
// that one.
const Class* Fit(const Class& named, const Class& declared) {
    // Lists of values and lists of references to them share one name.
    if (&named == &declared || named.Name() == declared.Name()) return &declared;
    bool takesAll = &declared == &ClassOf<Described>();
    return takesAll || (named.IsObject() && named.DerivesFrom(declared)) ? &named : nullptr;
}

const Class& FitOrDeclared(const Class& named, const Class& declared) {
    if (const Class* fitting = Fit(named, declared)) return *fitting;
    Log::ErrorFormat("The stored class {0} can't stand in the place of {1}", named.Name(), declared.Name());
    return declared;
}

Ref<Described> CreateInstance(const Class& type) {
    if (type.IsCreatable()) return type.Create();
    if (type.IsValue()) return Value::Share(type);
    throw DeserializationException("No object of class '" + type.Name() + "' can be created");
}

Described* ObjectAt(Place place) {
    if (!place.type->IsCreatable()) return nullptr;
    // All objects of one class have their base at the same distance from their start.
    thread_local std::unordered_map<const Class*, std::ptrdiff_t> distances;
    // The sample is created once per class and thread; later calls only add the distance. If the
    // base lies 16 bytes behind the start, each place of that class gets 16 added.
    auto [distance, isNew] = distances.try_emplace(place.type);
    if (isNew) {
        Ref<Described> sample = place.type->Create();
        distance->second =
            reinterpret_cast<std::byte*>(sample.Get()) - static_cast<std::byte*>(sample->Data());
    }
    return reinterpret_cast<Described*>(static_cast<std::byte*>(place.data) + distance->second);
}

void CopyValue(Place to, Place from) {
    if (to.type->IsValue()) return to.type->Values().Assign(to.data, from.data);
    for (const Field& field : to.type->Fields()) {
        // Fields that are not stored keep what the target had.
        if (field.isStored) CopyValue({field.type, field.At(to.data)}, {field.type, field.At(from.data)});
    }
}

void ResetToDefault(Place place) {
    if (const ValueOperations& values = place.type->Values(); values.construct) {
        values.Destroy(place.data);
        values.construct(place.data);
    } else if (Ref<Described> fresh = place.type->Create()) {
        // The object stays at its address, so pointers to it remain valid; `fresh` lives until the
        // copy is done.
        CopyValue(place, ContentOf(*fresh));
    }
}

} // namespace Nembrio::Serialization
