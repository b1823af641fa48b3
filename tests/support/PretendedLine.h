#pragma once

#include "engine/online/link/LinkCarrier.h"
#include "engine/online/link/Listener.h"
#include "tests/support/BadLine.h"

namespace engine::online {

// A room server and the links of any number of clients in one thread, with real QUIC on a pretended line and
// clock:
//     client.Connect(settings, line.Dial());
//     line.Run(20ms);    // then Update and Dispatch each client, as a frame would
class PretendedLine {
public:
    explicit PretendedLine(const LineFaults& faults = {}, const Path& rightsFile = {},
                           Time start = std::chrono::hours(1))
        : now(start), line(faults, start), server(Rights::Load(rightsFile)),
          listener(server, serverKey, SinkFrom(ServerEndpoint())) {}

    static Endpoint ServerEndpoint() { return Endpoint::Loopback(1); }

    // Another server on this line. Its clock is so far ahead.
    RoomServer& AddServer(const Endpoint& at, const KeyPair& key, Time lead = {}) {
        return others.try_emplace(at, key, SinkFrom(at), lead).first->second.server;
    }

    // The same key is the same player.
    std::shared_ptr<LinkCarrier> Dial(const KeyPair& key = KeyPair::New()) {
        return Dial(key, {{"", ServerEndpoint(), serverKey.Public()}});
    }
    std::shared_ptr<LinkCarrier> Dial(const KeyPair& key, const std::vector<LinkCarrier::Server>& servers,
                                      Endpoint from = Endpoint::Loopback()) {
        from.port = ++lastPort;
        // His clock differs from the server's, as that of another machine would.
        auto carrier =
            std::make_shared<LinkCarrier>([this, lead = from.port * Time(1'234'567)] { return now + lead; });
        carrier->Dial(servers, key, SinkFrom(from));
        carriers[from] = carrier;
        return carrier;
    }

    Endpoint EndpointOf(const std::shared_ptr<LinkCarrier>& carrier) const {
        return std::ranges::find(carriers, carrier, [](const auto& entry) { return entry.second; })->first;
    }

    // As if his process had been killed: he says nothing more.
    void Kill(const std::shared_ptr<LinkCarrier>& carrier) {
        std::erase_if(carriers, [&](const auto& entry) { return entry.second == carrier; });
    }

    void Run(Time duration) {
        for (Time end = now + duration;;) {
            while (std::optional<BadLine::Packet> packet = line.TakeArrived(now)) Deliver(*packet);
            listener.Advance(now);
            Time next = std::min(end, listener.NextTimer().value_or(end));
            for (auto& [at, other] : others) other.listener.Advance(now + other.lead);
            std::erase_if(carriers, [&](const auto& entry) {
                std::optional<Time> timer = entry.second->Advance();
                if (timer) next = std::min(next, now + std::max(*timer - entry.second->Now(), Time(100)));
                return !timer;
            });
            if (now == end) return;
            now = std::max(now, std::min(next, line.NextArrival().value_or(end)));
        }
    }

    void Deliver(const BadLine::Packet& packet) {
        if (packet.to == ServerEndpoint()) listener.Receive(packet.from, packet.bytes, now);
        if (auto found = others.find(packet.to); found != others.end())
            found->second.listener.Receive(packet.from, packet.bytes, now + found->second.lead);
        if (auto found = carriers.find(packet.to); found != carriers.end())
            found->second->ReceivePacket(packet.bytes);
    }

    Time now; // the server's clock
    BadLine line;
    std::function<void(const BadLine::Packet&)> tap; // sees each packet as it is sent
    const KeyPair serverKey = KeyPair::New();
    RoomServer server;
    Listener listener;

private:
    struct Other {
        Other(const KeyPair& key, PacketSink sink, Time lead)
            : listener(server, key, std::move(sink)), lead(lead) {}

        RoomServer server{Rights::Load("content/Online/rights.json")};
        Listener listener;
        Time lead;
    };

    PacketSink SinkFrom(const Endpoint& from) {
        return [this, from](const Endpoint& to, ByteView bytes) {
            if (from != ServerEndpoint() && !others.contains(from) && !carriers.contains(from)) return;
            if (tap) tap({from, to, {bytes.begin(), bytes.end()}});
            line.Put(from, to, bytes, now);
        };
    }

    std::map<Endpoint, std::shared_ptr<LinkCarrier>> carriers;
    std::map<Endpoint, Other> others;
    std::uint16_t lastPort = 1;
};

} // namespace engine::online
