/*
 * Joins a client to a server in the same process by two queues: what he sends goes into one, and
 * receiving lets the server read that, then takes its answers from the other.
 */
#pragma once

#include "engine/online/client/Carrier.h"
#include "engine/online/server/RoomServer.h"

namespace engine::online {

// A server in memory for one player. It answers at once, and runs on the clock of the frames.
class OfflineCarrier final : public Carrier {
public:
    explicit OfflineCarrier(Rights);

    // Opened from the start. The move keeps its default of Failed, as MoveTo isn't overridden.
    Status CurrentStatus() override { return {true, serverEnd.end}; }
    std::string Region() override { return {}; }
    bool IsOffline() const override { return true; }

    void Send(const Parcel& parcel) override { serverEnd.up.Append(parcel.messages); }
    bool Receive(Bytes& message, SnapshotShelf&) override;
    void Close() override {}

    Time Now() override;
    Time ServerClock() override { return Now(); }
    Time RoundTrip() override { return {}; }
    void FetchTime() override {}

private:
    struct ServerEnd final : Channel {
        MessageQueue& Incoming() override { return up; }
        void Send(const Parcel& parcel, Time) override { down.Append(parcel.messages); }
        std::size_t Backlog() const override { return down.Size(); }
        void Close(Cause cause, Time) override { end = cause; }

        MessageQueue up{limits::MasterMessage};
        MessageQueue down{limits::ServerMessage};
        std::optional<Cause> end;
    };

    // The order matters, as members are built from the top: the server admits the guest with
    // serverEnd, and guest refers to what Admit returns.
    ServerEnd serverEnd;
    RoomServer server;
    Guest& guest;
};

} // namespace engine::online
