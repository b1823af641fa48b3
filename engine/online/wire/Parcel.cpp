/*
 * Packs outgoing bytes: messages into one stream, records into datagrams of limited size.
 */
#include "engine/online/wire/Parcel.h"

#include "engine/base/Check.h"

#include <algorithm>

namespace engine::online {

void Datagram::Append(ByteView added) {
    Check(size + added.size() <= Capacity, "a datagram overflows");
    std::ranges::copy(added, bytes.begin() + size);
    size += added.size();
}

// The length goes first in four bytes, lowest first: 300 becomes 2c 01 00 00.
void Parcel::AddMessage(ByteView message) {
    for (int shift = 0; shift < 32; shift += 8) messages.push_back(std::uint8_t(message.size() >> shift));
    messages.insert(messages.end(), message.begin(), message.end());
}

void Parcel::AddRecord(ByteView header, ByteView record) {
    // With 1090 bytes in the last datagram, a record of 20 opens another. Header and record must
    // fit into one together, as Append checks.
    if (datagrams.empty() || datagrams.back().size + record.size() > Datagram::Capacity)
        datagrams.emplace_back().Append(header);
    datagrams.back().Append(record);
}

void Parcel::Clear() {
    messages.clear();
    datagrams.clear();
}

} // namespace engine::online
