#pragma once

#include "engine/online/Cause.h"
#include "engine/online/wire/MessageQueue.h"
#include "engine/online/wire/Parcel.h"
#include "engine/online/wire/Protocol.h"

namespace engine::online {

// One end of a line to one peer: messages that arrive once and in order, and datagrams that may not.
class Channel {
public:
    virtual ~Channel() = default;

    // A peer whose messages stay in there is slowed down.
    virtual MessageQueue& Incoming() = 0;
    virtual void Send(const Parcel&, Time now) = 0;
    // Bytes of messages that the peer has not taken yet.
    virtual std::size_t Backlog() const = 0;
    virtual void Close(Cause, Time now) = 0;
};

} // namespace engine::online
