#pragma once

#include "engine/online/link/ServerAddress.h"
#include "engine/online/link/UdpSocket.h"
#include "tests/support/BadLine.h"

#include <atomic>
#include <thread>

namespace engine::online {

// Stands between real clients and a server on 127.0.0.1, and makes their line a bad one:
//     UdpRelay relay(server.Address(), {.delay = 50ms, .loss = 0.05f});
//     SecondPlayer other(player, relay.Address());
class UdpRelay {
public:
    UdpRelay(const ServerAddress& server, const LineFaults& faults)
        : address{"127.0.0.1", front.Own().port, server.key}, server(Endpoint::Loopback(server.port)),
          line(faults, SteadyNow()), thread([this](std::stop_token stop) { Run(stop); }) {}

    const ServerAddress& Address() const { return address; }
    // While it is set, nothing passes.
    std::atomic<bool> isCut = false;
    // While it is set, packets are only delayed.
    std::atomic<bool> losesNothing = false;
    // To all clients together, before any is lost.
    std::atomic<std::size_t> bytesServed = 0;

private:
    void Run(std::stop_token stop) {
        const float loss = line.faults.loss;
        while (!stop.stop_requested()) {
            line.faults.loss = losesNothing ? 0 : loss;
            front.Wait(SteadyNow() + Time(500)); // briefly, for it cannot wait for the other sockets too
            front.Receive([&](const Endpoint& client, ByteView bytes) {
                line.Put(client, server, bytes, SteadyNow());
            });
            for (auto& [client, back] : backs)
                back.Receive([&](const Endpoint&, ByteView bytes) {
                    bytesServed += bytes.size();
                    line.Put(server, client, bytes, SteadyNow());
                });
            while (std::optional<BadLine::Packet> packet = line.TakeArrived(SteadyNow()))
                if (!isCut) SocketFor(*packet).Send(packet->to, packet->bytes);
        }
    }

    const UdpSocket& SocketFor(const BadLine::Packet& packet) {
        return packet.to == server ? backs.try_emplace(packet.from, Endpoint::Loopback()).first->second
                                   : front;
    }

    UdpSocket front{Endpoint::Loopback()};
    std::map<Endpoint, UdpSocket> backs; // one for each client, so that the server can tell them apart
    const ServerAddress address;
    const Endpoint server;
    BadLine line;
    std::jthread thread;
};

} // namespace engine::online
