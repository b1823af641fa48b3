/*
 * Keeps the stream in one buffer and reads messages in place: Append adds bytes, Front looks at
 * the next message and Pop moves past it. A message above the largest shows with its first byte,
 * and what is still to come of it is never stored.
 */
#include "engine/online/wire/MessageQueue.h"

#include <algorithm>

namespace engine::online {

namespace {
constexpr std::size_t LengthBytes = sizeof(std::uint32_t);
}

void MessageQueue::Append(ByteView bytes) {
    appended += bytes.size();
    std::size_t skipped = std::min(toSkip, bytes.size());
    toSkip -= skipped;
    // Waits until half is read, so that an erase moves about as many bytes as were taken, at most.
    if (start >= buffer.size() / 2) {
        buffer.erase(buffer.begin(), buffer.begin() + start);
        start = 0;
    }
    buffer.insert(buffer.end(), bytes.begin() + skipped, bytes.end());
}

std::optional<MessageQueue::Message> MessageQueue::Front() const {
    ByteView waiting = Waiting();
    if (waiting.size() < LengthBytes) return {};
    std::size_t size = ByteReader(waiting).Read<std::uint32_t>();
    std::size_t shown = size > largest ? 1 : size;
    if (waiting.size() < LengthBytes + shown) return {};
    return Message{waiting.subspan(LengthBytes, shown), size};
}

bool MessageQueue::Take(Bytes& message) {
    std::optional<Message> next = Front();
    if (!next) return false;
    message.assign(next->bytes.begin(), next->bytes.end());
    Pop();
    return true;
}

// Front must have a message, or value() throws. If 1000 bytes are announced, too many for largest,
// and 50 are here, start moves by 54 and Append drops the next 950.
void MessageQueue::Pop() {
    std::size_t whole = LengthBytes + Front().value().size;
    std::size_t present = std::min(whole, Size());
    start += present;
    toSkip = whole - present;
}

} // namespace engine::online
