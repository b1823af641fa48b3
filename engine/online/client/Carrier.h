#pragma once

#include "engine/online/Cause.h"
#include "engine/online/client/SnapshotShelf.h"
#include "engine/online/wire/Parcel.h"

namespace engine::online {

// What takes a client's words to a server and brings its answers: over a link, or in memory.
class Carrier {
public:
    struct Status {
        bool wasOpened = false; // and the server's clock is known
        std::optional<Cause> end;
    };

    virtual ~Carrier() = default;

    virtual Status CurrentStatus() = 0;
    // Of the server that has answered.
    virtual std::string Region() = 0;
    virtual bool IsOffline() const { return false; }

    virtual void Send(const Parcel&) = 0;
    // Takes the next message if there is one, and in any case all snapshots.
    virtual bool Receive(Bytes& message, SnapshotShelf&) = 0;
    // What was sent still arrives, if the line lets it.
    virtual void Close() = 0;

    virtual Time Now() = 0;
    virtual Time ServerClock() = 0;
    virtual Time RoundTrip() = 0;
    virtual void FetchTime() = 0;
};

} // namespace engine::online
