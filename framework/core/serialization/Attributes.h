#pragma once

#include "engine/reflect/Class.h"

// What a class can say about the way it is stored: c.FIELD(colour).With(SerializeToJsonAs{"color"});
namespace Nembrio::Serialization {

// Leaves a stored field out of JSON; the binary form and templates keep it.
struct DontSerializeToJson {};

// Takes a field that is NotStored into JSON all the same.
struct SerializeToJson {};

// Another name of the field in JSON.
struct SerializeToJsonAs {
    std::string alias;
};

// Puts numbers in quotes and names enumeration values in JSON. For a field or an enumeration.
struct SerializeToJsonAsString {};

// Names the class in JSON even where it is the declared one. For a field, or a class with all below it.
struct EncodeInstanceTypeToJson {};

// An object that cannot be read from JSON is logged and becomes none, and what holds it is read on. For the
// class by which it is declared.
struct MayBeUnreadable {};

// A field that is gone but stands in old saves; its value is read and dropped. For a class, before its
// fields: c.Name("Game.Garage").With(Retired<int>("slots"))
struct RetiredField {
    std::string name;
    const engine::Class* type;
};
template <class T>
RetiredField Retired(std::string name) {
    return {std::move(name), &engine::ClassOf<T>()};
}

} // namespace Nembrio::Serialization
