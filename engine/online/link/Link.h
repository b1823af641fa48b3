#pragma once

#include "engine/online/link/Endpoint.h"
#include "engine/online/link/KeyPair.h"
#include "engine/online/link/QueueGauge.h"
#include "engine/online/link/SendBuffer.h"
#include "engine/online/wire/Channel.h"

namespace engine::online {

// A QUIC connection: one stream each way for the messages, and datagrams. It has neither socket nor clock;
// packets and time come from its caller.
class Link final : public Channel {
public:
    // Stands in every packet for this end.
    using Id = std::uint64_t;
    // None for what is no packet of a link.
    static std::optional<Id> IdIn(ByteView packet);

    // The server's answer to packets for which it has no link. It keeps nothing of them.
    class Gate {
    public:
        Gate(KeyPair, PacketSink);
        // Whether he has answered a Retry, and so is at this address. Who has not is sent one.
        bool HasAnswered(const Endpoint& from, ByteView packet, Time now);
        // For one who has; hand it the packet next. Without room he is told that the server is full.
        std::unique_ptr<Link> Open(const Endpoint& from, ByteView packet, bool hasRoom, Time now);
        // Tells one who still sends to a link that has ended here, since his line was silent or has lost or
        // overtaken the goodbye. Never sends more than he did.
        void TellOfEnd(const Endpoint& to, ByteView packet, ByteView goodbye) const;
        std::uint64_t TurnedAway() const { return turnedAway; }

    private:
        KeyPair key;
        PacketSink sink;
        Bytes tokenSecret; // outlasts the links
        std::uint64_t turnedAway = 0;
    };

    // Without an expected key any is taken.
    static std::unique_ptr<Link> Dial(const Endpoint& server, std::optional<PublicKey> expected, KeyPair,
                                      PacketSink, Time now);
    ~Link() override;

    Id OwnId() const { return id; }
    // The handshake is done, and the peer has proved his key.
    bool WasOpened() const { return stream.has_value(); }
    const PublicKey& PeerKey() const { return peerKey.value(); }
    const std::optional<Cause>& End() const { return end; }
    // The packet that has told the peer why. None if he has ended it, or was silent.
    const Bytes& Goodbye() const { return goodbye; }
    Time RoundTrip() const;

    // Sends nothing but a goodbye. The datagrams that it held last until the next packet.
    std::span<const Datagram> Receive(const Endpoint& from, ByteView packet, Time now);
    // Sends what is due and what the line lets through, messages first.
    void Advance(Time now);
    Time NextTimer() const;
    // Something that it was given has not left yet.
    bool HasWaiting() const { return !unacknowledged.Unsent().empty() || !datagrams.empty(); }

    MessageQueue& Incoming() override { return incoming; }
    // Of the datagrams that cannot leave at once only the newest few wait.
    void Send(const Parcel&, Time now) override;
    std::size_t Backlog() const override { return unacknowledged.Unacknowledged(); }
    void Close(Cause, Time now) override;

private:
    struct Quic;

    Link(Id, std::size_t largestMessage, KeyPair, PacketSink);
    // Does work with the library. If that finds itself in a fault, this link ends alone.
    void EndAtFault(auto work);
    void ExtendWindow();
    void NoteRoundTrip(Time now);
    bool HasRoomForDatagram() const;
    void WritePackets(Time now);
    void Fail(int error, Time now);

    const Id id;
    const KeyPair key;
    const PacketSink sink;
    std::optional<PublicKey> expectedKey;
    std::optional<PublicKey> peerKey;
    std::optional<Cause> end;
    Bytes goodbye;

    std::optional<std::int64_t> stream; // that which this end writes
    SendBuffer unacknowledged;
    std::vector<Datagram> datagrams;
    bool mayHaveNews = true; // for the peer, whatever the timer says

    MessageQueue incoming;
    std::int64_t peerStream = 0;
    std::uint64_t windowStart = 0;
    std::vector<Datagram> received;

    QueueGauge queue;

    std::unique_ptr<Quic> quic; // last, since it refers to the rest
};

} // namespace engine::online
