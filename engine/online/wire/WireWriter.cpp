/*
 * Turns values into bytes by overload: Encode clears the one buffer, then sends each field to the
 * Put for its type, and compound types pass their parts on in a fixed order. Names and types of
 * fields are not written, so the order in each PutAll is the format itself.
 */
#include "engine/online/wire/WireWriter.h"

namespace engine::online {

// Seven bits a byte, lowest first.
void WireWriter::Put(std::uint64_t number) {
    // The high bit says that more bytes follow; the cast drops what lies above the lowest eight
    // bits. 300 becomes 0xAC, 0x02.
    for (; number >= 0x80; number >>= 7) Put(std::uint8_t(number | 0x80));
    Put(std::uint8_t(number));
}

// The sign goes into the lowest bit, so that small negative numbers stay short.
void WireWriter::Put(std::int32_t number) {
    // 0, -1, 1, -2 become 0, 1, 2, 3.
    Put(std::uint64_t((std::uint32_t(number) << 1) ^ std::uint32_t(number >> 31)));
}

void WireWriter::Put(ByteView bytes) {
    // Encoded sends the bytes out as they are after their count; a plain ByteView would lead back
    // here without end.
    PutAll(std::uint64_t(bytes.size()), Encoded{bytes});
}

void WireWriter::Put(const Value& value) {
    // The kind goes first, as the bytes of the held value do not tell their type.
    Put(value.Kind());
    value.Visit([this](const auto& held) { Put(held); });
}

void WireWriter::Put(const Write& write) {
    PutAll(write.kind, write.subject, write.key, write.value);
}

void WireWriter::Put(const RoomOptions& options) {
    PutAll(options.lobby, options.visible, options.capacity, options.emptyRoomLife, options.seatTime,
           options.properties, options.filterKeys);
}

void WireWriter::Put(const RoomPlayer& player) {
    PutAll(player.active, player.properties);
}

void WireWriter::Put(const Room& room) {
    PutAll(room.name, room.capacity, room.open, room.visible, room.master, room.players, room.properties,
           room.owners, room.options);
}

std::size_t PropertySize(const std::string& key, const Value& value) {
    // Without a value the key does not count either.
    return value.IsNone() ? 0 : key.size() + value.Footprint();
}

std::size_t PropertySize(const Properties& properties) {
    std::size_t size = 0;
    for (const auto& [key, value] : properties) size += PropertySize(key, value);
    return size;
}

} // namespace engine::online
