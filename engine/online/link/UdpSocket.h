#pragma once

#include "engine/online/link/Endpoint.h"
#include "engine/online/wire/Protocol.h"

namespace engine::online {

// Sends and receives packets without ever blocking; only Wait does.
class UdpSocket {
public:
    static constexpr std::size_t PacketsAtOnce = 64;
    struct Packet {
        Packet(const Endpoint& to, ByteView);

        Endpoint to;
        std::size_t size;
        std::array<std::uint8_t, 1500> bytes;
    };

    // Throws a line that tells a player why it cannot be had.
    explicit UdpSocket(const Endpoint& own);
    ~UdpSocket();
    UdpSocket(const UdpSocket&) = delete;
    UdpSocket& operator=(const UdpSocket&) = delete;

    Endpoint Own() const;
    // From any thread.
    void Send(const Endpoint& to, ByteView) const;
    // The same for many, with few calls of the system.
    void Send(std::span<Packet>) const;
    // Hands out PacketsAtOnce at most, so that a flood leaves time for other work. Answers how many.
    std::size_t Receive(const std::function<void(const Endpoint& from, ByteView)>&) const;

    // Until a packet waits, that moment of the steady clock has come, or somebody wakes it.
    void Wait(std::optional<Time> until) const;
    // From any thread, and from a signal handler.
    void Wake() const;

private:
    bool isV4;
    int socket;
    int waker = -1;
};

} // namespace engine::online
