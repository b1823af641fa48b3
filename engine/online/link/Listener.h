#pragma once

#include "engine/online/link/Link.h"
#include "engine/online/server/RoomServer.h"

#include <deque>
#include <unordered_map>

namespace engine::online {

// A server's links: makes one for each client who knocks, and brings him to the RoomServer once he has proved
// his key. Packets and time come from its caller.
class Listener {
public:
    Listener(RoomServer& server, KeyPair key, PacketSink sink)
        : server(server), gate(std::move(key), std::move(sink)) {}

    void Receive(const Endpoint& from, ByteView packet, Time now);
    void Advance(Time now);
    // None while only a packet can bring work.
    std::optional<Time> NextTimer() const;
    // Says goodbye to all.
    void CloseAll(Time now);

    std::size_t LinkCount() const { return clients.size(); }
    // Since there was no room for them.
    std::uint64_t TurnedAway() const { return gate.TurnedAway(); }

private:
    struct Client {
        std::unique_ptr<Link> link;
        Endpoint household;
        Guest* guest = nullptr; // null during the handshake
    };

    // Waits for his handshake to begin.
    struct Newcomer {
        Endpoint from;
        Bytes packet;
    };

    struct Goodbye {
        Bytes packet;
        Time since;
    };

    struct Household {
        int links = 0;
        Allowance handshakes{20, 40};
    };

    void Take(Client&, const Endpoint& from, ByteView packet, Time now);
    void NoteNewcomer(const Endpoint& from, ByteView packet, Time now);
    void LetIn(const Newcomer&, Time now);
    void LookAfterLinks(Time now);

    RoomServer& server;
    Link::Gate gate;
    std::unordered_map<Link::Id, Client> clients;
    std::unordered_map<Link::Id, Goodbye> goodbyes; // of the last seconds, so no more than can come in then
    std::map<Endpoint, Household> households;
    std::deque<Newcomer> newcomers;
    Time nextLook{};
    Time nextSweep{};
};

} // namespace engine::online
