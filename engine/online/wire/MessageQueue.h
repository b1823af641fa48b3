#pragma once

#include "engine/base/Bytes.h"

#include <optional>

namespace engine::online {

// Cuts a stream of bytes into the messages that were put into a Parcel.
class MessageQueue {
public:
    // Longer messages are not collected.
    explicit MessageQueue(std::size_t largest) : largest(largest) {}

    struct Message {
        ByteView bytes;   // until the next Append; of one that is too long only the first
        std::size_t size; // as it was sent
    };

    void Append(ByteView);
    // None until it has come whole.
    std::optional<Message> Front() const;
    void Pop();
    // Both in one; false if none has come whole.
    bool Take(Bytes& message);

    // How many bytes of the stream no longer wait for the reader: he has taken them, or cannot before more
    // come.
    std::uint64_t Settled() const { return appended - (Front() ? Waiting().size() : 0); }
    std::size_t Size() const { return Waiting().size(); }

private:
    ByteView Waiting() const { return ByteView(buffer).subspan(start); }

    std::size_t largest;
    Bytes buffer;
    std::size_t start = 0;
    std::size_t toSkip = 0; // of a message that was too long
    std::uint64_t appended = 0;
};

} // namespace engine::online
