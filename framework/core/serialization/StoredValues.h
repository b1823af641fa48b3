#pragma once

#include "engine/reflect/Generic.h"
#include "engine/reflect/Value.h"

// How both serialisers and the patches look at described values.
namespace Nembrio::Serialization {

template <class... T>
bool IsOneOf(const engine::Class& type) {
    return ((&type == &engine::ClassOf<T>()) || ...);
}
bool IsInteger(const engine::Class& type);

// Stored in one piece: numbers, texts, dates, enumerations.
bool IsSimple(const engine::Class& type);
// Stored field by field: objects, records, vectors.
bool IsStructure(const engine::Class& type);
// Ref and Handle.
bool IsPointer(const engine::Class& type);

// What a field of this type holds, seen through references and optionals.
const engine::Class& DeclaredClass(const engine::Class& type);

// The class of a name from stored data; none when it is unknown or malformed.
const engine::Class* FindStoredClass(std::string_view name);
// The class that stored data names if it may stand where the other is declared, else none.
const engine::Class* Fit(const engine::Class& named, const engine::Class& declared);
// The same, but logs a class that doesn't fit and takes the declared one.
const engine::Class& FitOrDeclared(const engine::Class& named, const engine::Class& declared);

// A new object, or a new shared value. Throws DeserializationException where there can be none.
engine::Ref<engine::Described> CreateInstance(const engine::Class& type);

inline engine::Place ContentOf(engine::Described& object) {
    return {&object.GetClass(), object.Data()};
}
// The object that lies at a place itself, not behind a reference; none for plain values.
engine::Described* ObjectAt(engine::Place place);

// Both places are of one class. Objects can't be copied, so they get the other's fields.
void CopyValue(engine::Place to, engine::Place from);
void ResetToDefault(engine::Place place);

} // namespace Nembrio::Serialization
