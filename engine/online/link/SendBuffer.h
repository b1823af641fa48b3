#pragma once

#include "engine/base/Bytes.h"

#include <array>
#include <deque>

namespace engine::online {

// The bytes of a stream until they are acknowledged. They never move, since QUIC sends them again from where
// they lie.
class SendBuffer {
public:
    void Append(ByteView);
    // The next piece of what has not been sent; empty when all has.
    ByteView Unsent() const;
    void MarkSent(std::size_t count) { sent += count; }
    void MarkAcknowledged(std::size_t count);
    std::size_t Unacknowledged() const { return end - acknowledged; }

private:
    static constexpr std::size_t BlockSize = 4096;

    std::deque<std::array<std::uint8_t, BlockSize>> blocks;
    // From the start of the first block.
    std::size_t acknowledged = 0;
    std::size_t sent = 0;
    std::size_t end = 0;
};

} // namespace engine::online
