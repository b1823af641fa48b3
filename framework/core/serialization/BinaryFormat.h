#pragma once

#include "engine/base/Bytes.h"
#include "engine/reflect/Value.h"

// A stream is a table of names, a table of classes and the root element. An element is its code, the index of
// its name, the index of its class, an id if it is shared, and its content. Items have no name, and a value
// of its declared class has no class; for both the tables have an empty entry.
namespace Nembrio::Serialization::Binary {

enum class Code : std::uint8_t {
    Collection = 1, // element class, members, items
    Complex = 2,    // members
    Dictionary = 3, // key class, value class, members, pairs
    Null = 5,
    Simple = 6, // 1, then the value
    Array = 7,  // element class, first index, items
    ComplexWithId = 8,
    Reference = 9, // only the id
    CollectionWithId = 10,
    DictionaryWithId = 11,
    ArrayWithId = 12,
};

constexpr int MaxDepth = 1000; // of elements in one another

// The code for a value of this class that is used once. Throws std::logic_error when it is not described.
Code CodeOf(const engine::Class& type);
Code WithId(Code code);
Code WithoutId(Code code);

// Counts, indices and ids: the number of bytes, then the value in 0, 1, 2 or 4 of them.
void WriteCompact(engine::ByteWriter& out, std::int32_t number);
std::int32_t ReadCompact(engine::ByteReader& in);

void WriteSimple(engine::ByteWriter& out, engine::Place value);
void ReadSimple(engine::ByteReader& in, engine::Place value);

} // namespace Nembrio::Serialization::Binary
