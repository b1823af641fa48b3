#pragma once

#include "engine/online/Cause.h"
#include "engine/online/client/SnapshotShelf.h"
#include "engine/online/link/Endpoint.h"
#include "engine/online/wire/Parcel.h"

namespace engine::online {

// What takes a client's words to a server and brings its answers: over a link, or in memory.
class Carrier {
public:
    enum class Move { Underway, Arrived, Failed };
    struct Status {
        bool wasOpened = false; // and the server's clock is known
        std::optional<Cause> end;
        Move move = Move::Failed; // what has become of the last MoveTo
    };

    virtual ~Carrier() = default;

    virtual Status CurrentStatus() = 0;
    // Of the server that has answered.
    virtual std::string Region() = 0;
    virtual bool IsOffline() const { return false; }

    // The client calls it each frame. One that hangs is taken out of his room.
    virtual void Visit() {}
    virtual void Send(const Parcel&) = 0;
    // Takes the next message if there is one, and in any case all snapshots.
    virtual bool Receive(Bytes& message, SnapshotShelf&) = 0;
    // Changes to another server with the same key, once its clock is known. If that fails it stays where it
    // is.
    virtual void MoveTo(const Endpoint&) {}
    // What was sent still arrives, if the line lets it.
    virtual void Close() = 0;

    virtual Time Now() = 0;
    virtual Time ServerClock() = 0;
    virtual Time RoundTrip() = 0;
    virtual void FetchTime() = 0;
};

} // namespace engine::online
