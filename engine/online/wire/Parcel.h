#pragma once

#include "engine/base/Bytes.h"

#include <array>

namespace engine::online {

// What one packet carries beside its header and an acknowledgement.
struct Datagram {
    static constexpr std::size_t Capacity = 1100;

    std::size_t size = 0;
    std::array<std::uint8_t, Capacity> bytes;

    void Append(ByteView);
    ByteView View() const { return {bytes.data(), size}; }
};

// What is collected to be sent in one go. It keeps its memory.
struct Parcel {
    Bytes messages; // each behind its length, as a MessageQueue takes them
    std::vector<Datagram> datagrams;

    void AddMessage(ByteView);
    // Into the last datagram, or where that is full into a new one that begins with the header.
    void AddRecord(ByteView header, ByteView record);
    bool IsEmpty() const { return messages.empty() && datagrams.empty(); }
    void Clear();
};

} // namespace engine::online
