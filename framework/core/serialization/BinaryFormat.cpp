/*
 * Holds the parts of the binary form that need no context: the code for a class, compact numbers
 * and the bytes of simple values. Each write function has a read function that makes the same
 * choices in the same sizes, so the two must change together or stored data is misread.
 */
#include "framework/core/serialization/BinaryFormat.h"

#include "engine/base/DateTime.h"
#include "engine/base/Guid.h"
#include "framework/core/serialization/DeserializationException.h"
#include "framework/core/serialization/StoredValues.h"

namespace Nembrio::Serialization::Binary {

using namespace engine;

namespace {

using engine::Kind;
using engine::Place;

constexpr std::pair<Code, Code> codesWithId[] = {{Code::Complex, Code::ComplexWithId},
                                                 {Code::Collection, Code::CollectionWithId},
                                                 {Code::Dictionary, Code::DictionaryWithId},
                                                 {Code::Array, Code::ArrayWithId}};

// Stored as it lies in memory.
bool IsNumber(const Class& type) {
    // Numbers are copied as raw bytes, which gives the stored order only on a little-endian
    // machine.
    static_assert(std::endian::native == std::endian::little);
    return IsInteger(type) || IsOneOf<float, double, char16_t>(type);
}

} // namespace

Code CodeOf(const Class& type) {
    // Bytes is asked for by class, before the kinds, so that it is stored as one block and not
    // item by item.
    if (IsSimple(type) || &type == &ClassOf<Bytes>()) return Code::Simple;
    if (IsStructure(type)) return Code::Complex;
    switch (type.GetKind()) {
    case Kind::List: return Code::Collection;
    case Kind::Array: return Code::Array;
    case Kind::Map: return Code::Dictionary;
    default: throw std::logic_error("Unknown simple type: " + type.Name());
    }
}

Code WithId(Code code) {
    // Codes without an id form, such as Simple, come back unchanged.
    auto found = std::ranges::find(codesWithId, code, &std::pair<Code, Code>::first);
    return found == std::end(codesWithId) ? code : found->second;
}

Code WithoutId(Code code) {
    // A code that has no id comes back unchanged, so comparing input and result tells whether it
    // had one.
    auto found = std::ranges::find(codesWithId, code, &std::pair<Code, Code>::second);
    return found == std::end(codesWithId) ? code : found->first;
}

void WriteCompact(ByteWriter& out, std::int32_t number) {
    std::uint8_t size = 4;
    // Later tests override earlier ones, so the smallest form wins: 0 has no bytes after the size,
    // 200 has one, 300 and -1 have two, 70000 has four.
    if (std::in_range<std::int16_t>(number)) size = 2;
    if (std::in_range<std::uint8_t>(number)) size = number != 0;
    out.bytes.push_back(size);
    // The lowest byte goes first: 300 becomes 2, 44, 1.
    for (int i = 0; i < size; ++i) out.bytes.push_back(std::uint8_t(number >> 8 * i));
}

std::int32_t ReadCompact(ByteReader& in) {
    switch (in.Read<std::uint8_t>()) {
    case 0: return 0;
    case 1: return in.Read<std::uint8_t>();
    // Two bytes are signed, one is not: 255 as a single byte is 255, while 255, 255 is -1.
    case 2: return in.Read<std::int16_t>();
    case 4: return in.Read<std::int32_t>();
    default: throw DeserializationException("A number has an unknown size");
    }
}

void WriteSimple(ByteWriter& out, Place value) {
    const Class& type = *value.type;
    if (IsNumber(type)) return out.WriteBytes({static_cast<std::uint8_t*>(value.data), type.Values().size});
    if (type.IsEnumeration()) return out.Write(ReadEnumeration(type, value.data));
    if (auto* text = value.As<std::string>()) return out.WriteText(*text);
    if (auto* flag = value.As<bool>()) return out.WriteBool(*flag);
    if (auto* time = value.As<engine::DateTime>()) return out.Write(time->Ticks());
    if (auto* span = value.As<TimeSpan>()) return out.Write(span->Ticks());
    if (auto* id = value.As<Guid>()) return out.WriteBytes(id->ToStored());
    if (auto* bytes = value.As<Bytes>()) {
        // The class doesn't fix the length here, so the count goes first.
        WriteCompact(out, std::int32_t(bytes->size()));
        return out.WriteBytes(*bytes);
    }
    out.WriteText(TextOfValue(type, value.data));
}

void ReadSimple(ByteReader& in, Place value) {
    const Class& type = *value.type;
    if (IsNumber(type)) {
        // The length comes from the class and not from the stream; a class of another size would
        // shift everything after it.
        std::ranges::copy(in.ReadBytes(type.Values().size), static_cast<std::uint8_t*>(value.data));
    } else if (type.IsEnumeration()) {
        // Read as 32 bits, whatever the enumeration's own size.
        WriteEnumeration(type, value.data, in.Read<std::int32_t>());
    } else if (auto* text = value.As<std::string>()) {
        *text = in.ReadText();
    } else if (auto* flag = value.As<bool>()) {
        *flag = in.ReadBool();
    } else if (auto* time = value.As<engine::DateTime>()) {
        *time = engine::DateTime(in.Read<std::int64_t>());
    } else if (auto* span = value.As<TimeSpan>()) {
        *span = TimeSpan(in.Read<std::int64_t>());
    } else if (auto* id = value.As<Guid>()) {
        *id = Guid::FromStored(in.ReadBytes(16).first<16>());
    } else if (auto* bytes = value.As<Bytes>()) {
        ByteView read = in.ReadBytes(std::uint32_t(ReadCompact(in)));
        bytes->assign(read.begin(), read.end());
    } else {
        value.AssignText(in.ReadText()); // the name of a class that is gone leaves none
    }
}

} // namespace Nembrio::Serialization::Binary
