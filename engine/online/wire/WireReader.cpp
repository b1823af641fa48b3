/*
 * Turns bytes into fields through one Get for each type; the larger ones are built from the
 * smaller by Read and Next. All of them draw their bytes from Take, which alone moves forward.
 * Fail keeps the first fault and empties the rest, so later reads yield empty or zero values and
 * loops over items stop. Callers therefore need to look at the fault only once, at the end.
 */
#include "engine/online/wire/WireReader.h"

#include <cmath>
#include <limits>

namespace engine::online {

void WireReader::Fail(Fault found) {
    if (fault == Fault::None) fault = found;
    rest = {};
}

// The count is compared in its full 64 bits before it is used, so a huge one is a fault and can't
// wrap. A count of zero succeeds even at the end.
ByteView WireReader::Take(std::uint64_t count) {
    if (count > rest.size()) {
        Fail(Fault::Undecodable);
        return {};
    }
    ByteView taken = rest.first(count);
    rest = rest.subspan(count);
    return taken;
}

template <class T>
T WireReader::Fixed() {
    ByteView bytes = Take(sizeof(T));
    return bytes.empty() ? T{} : ByteReader(bytes).Read<T>();
}

// Bounds the recursion, which the bytes would otherwise control. Four levels pass; a list or table
// inside the fourth is TooLarge.
void WireReader::Nested(const auto& read) {
    if (depth == limits::Nesting) return Fail(Fault::TooLarge);
    ++depth;
    read();
    --depth;
}

void WireReader::Get(bool& value) {
    auto byte = Next<std::uint8_t>();
    if (byte > 1) Fail(Fault::Undecodable);
    value = byte == 1;
}

void WireReader::Get(std::uint8_t& value) {
    ByteView byte = Take(1);
    value = byte.empty() ? 0 : byte[0];
}

// Seven bits a byte, lowest first, with the high bit set while more follow: ac 02 is 44 + (2 << 7)
// = 300. Nine bytes are the most, so the number stays below 2^63. After a fault Next gives 0,
// which ends the loop.
void WireReader::Get(std::uint64_t& number) {
    number = 0;
    for (int shift = 0; shift < 63; shift += 7) {
        auto part = Next<std::uint8_t>();
        number |= std::uint64_t(part & 0x7f) << shift;
        if (part < 0x80) return;
    }
    Fail(Fault::Undecodable);
}

// The lowest bit holds the sign, which keeps small negative numbers short: 0, 1, 2, 3 stand for 0,
// -1, 1, -2.
void WireReader::Get(std::int32_t& number) {
    auto folded = Next<std::uint64_t>();
    if (folded > std::numeric_limits<std::uint32_t>::max()) Fail(Fault::Undecodable);
    number = std::int32_t(std::uint32_t(folded >> 1) ^ -std::uint32_t(folded & 1));
}

void WireReader::Get(float& number) {
    number = Fixed<float>();
    if (!std::isfinite(number)) Fail(Fault::NotFinite);
}

void WireReader::Get(Time& time) {
    constexpr std::int64_t Latest = std::int64_t(1) << 60; // leaves room to add and subtract
    auto count = Fixed<std::int64_t>();
    // A fault here leaves the caller's time as it was.
    if (count < 0 || count > Latest) return Fail(Fault::Undecodable);
    time = Time(count);
}

void WireReader::Get(ByteView& bytes) {
    bytes = Take(Next<std::uint64_t>());
}

void WireReader::Get(std::string& name) {
    auto bytes = Next<ByteView>();
    if (bytes.size() > limits::Name) return Fail(Fault::TooLarge);
    name = AsText(bytes);
}

void WireReader::Get(Value& value) {
    value = NextValue(Next<ValueKind>());
}

Value WireReader::NextValue(ValueKind kind) {
    auto bytes = [this] {
        auto view = Next<ByteView>();
        return Bytes(view.begin(), view.end());
    };
    switch (kind) {
    case ValueKind::None: return {};
    case ValueKind::Bool: return Next<bool>();
    case ValueKind::Byte: return Next<std::uint8_t>();
    case ValueKind::Int: return Next<std::int32_t>();
    case ValueKind::Float: return Next<float>();
    case ValueKind::Text: return AsText(Next<ByteView>());
    case ValueKind::Vector2: return Next<Vector2>();
    case ValueKind::Vector3: return Next<Vector3>();
    case ValueKind::Quaternion: return Next<Quaternion>();
    case ValueKind::Bytes: return bytes();
    case ValueKind::Ints: return Next<Value::Ints>();
    case ValueKind::Texts: {
        Value::Texts texts;
        ForEachItem([&] { texts.emplace_back(AsText(Next<ByteView>())); });
        return texts;
    }
    case ValueKind::List: {
        Values list;
        Nested([&] { Get(list); });
        return Value(std::move(list));
    }
    case ValueKind::Table: {
        Value::Table table;
        Nested([&] { Get(table); });
        return table;
    }
    // Braces evaluate from left to right, so the single byte is read before the others.
    case ValueKind::Custom: return Value::Custom{Next<std::uint8_t>(), bytes()};
    }
    // Reached by a kind that is no member, since the Get for enums casts any byte.
    Fail(Fault::Undecodable);
    return {};
}

void WireReader::Get(CheckedValues&) {
    ForEachItem([this] { SkipValue(); });
}

// Must consume the same bytes as NextValue and find the same faults, but builds no text, list or
// table. Each entry of a table is skipped as two values. Kinds without a case of their own go
// through NextValue, which also refuses unknown ones.
void WireReader::SkipValue() {
    switch (auto kind = Next<ValueKind>()) {
    case ValueKind::Custom: Next<std::uint8_t>(); [[fallthrough]];
    case ValueKind::Text:
    case ValueKind::Bytes: Next<ByteView>(); break;
    case ValueKind::Ints: ForEachItem([this] { Next<std::int32_t>(); }); break;
    case ValueKind::Texts: ForEachItem([this] { Next<ByteView>(); }); break;
    case ValueKind::List: Nested([this] { Next<CheckedValues>(); }); break;
    case ValueKind::Table: Nested([this] { ForEachItem([this] { SkipValue(), SkipValue(); }); }); break;
    default: NextValue(kind);
    }
}

void WireReader::Get(Write& write) {
    Read(write.kind, write.subject, write.key, write.value);
    // The enum was cast unchecked, so its range is tested here, after the other fields are read.
    if (write.kind > Write::Kind::DestroyView) Fail(Fault::Undecodable);
}

void WireReader::Get(RoomOptions& options) {
    Read(options.lobby, options.visible, options.capacity, options.emptyRoomLife, options.seatTime,
         options.properties, options.filterKeys);
}

void WireReader::Get(RoomPlayer& player) {
    Read(player.active, player.properties);
}

// Read takes its arguments from left to right, so their order is the order of the bytes and can't
// change on one side alone.
void WireReader::Get(Room& room) {
    Read(room.name, room.capacity, room.open, room.visible, room.master, room.players, room.properties,
         room.owners, room.options);
}

} // namespace engine::online
