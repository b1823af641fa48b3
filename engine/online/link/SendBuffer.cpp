/*
 * Keeps the bytes of a stream in fixed blocks: appended at the end, sent from the middle, and
 * dropped from the front a whole block at a time.
 */
#include "engine/online/link/SendBuffer.h"

#include <algorithm>

namespace engine::online {

void SendBuffer::Append(ByteView bytes) {
    while (!bytes.empty()) {
        std::size_t used = end % BlockSize;
        if (used == 0) blocks.emplace_back();
        std::size_t count = std::min(bytes.size(), BlockSize - used);
        std::copy_n(bytes.begin(), count, blocks.back().begin() + used);
        bytes = bytes.subspan(count);
        end += count;
    }
}

ByteView SendBuffer::Unsent() const {
    // When all is sent up to a block's edge, the block indexed below would not exist.
    if (sent == end) return {};
    ByteView rest = ByteView(blocks[sent / BlockSize]).subspan(sent % BlockSize);
    return rest.first(std::min(rest.size(), end - sent));
}

void SendBuffer::MarkAcknowledged(std::size_t count) {
    // From 4000, 200 more make 4200: one block goes and 104 is left.
    for (acknowledged += count; acknowledged >= BlockSize; blocks.pop_front())
        for (std::size_t* place : {&acknowledged, &sent, &end}) *place -= BlockSize;
}

} // namespace engine::online
