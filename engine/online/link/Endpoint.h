#pragma once

#include "engine/base/Bytes.h"

#include <array>
#include <functional>
#include <optional>

struct sockaddr;
struct sockaddr_in6;

namespace engine::online {

// Where a packet comes from or goes. An IPv4 address is held in its IPv6 form, ::ffff:a.b.c.d.
struct Endpoint {
    std::array<std::uint8_t, 16> address{}; // all zero: every address of this machine
    std::uint16_t port = 0;

    static Endpoint Loopback(std::uint16_t port = 0);
    // None unless the host is written in numbers.
    static std::optional<Endpoint> OfNumbers(const std::string& host, std::uint16_t port);
    // The addresses of a name. It may block for seconds.
    static std::vector<Endpoint> LookUp(const std::string& host, std::uint16_t port);
    // The address under which others on its network most likely reach this machine.
    static Endpoint OfThisMachine(std::uint16_t port);
    static Endpoint Of(const sockaddr&);
    sockaddr_in6 ToSystem() const;

    bool IsV4() const;
    bool IsAny() const;
    bool IsLoopback() const;
    bool IsPrivate() const; // loopback too
    // What one household has: an IPv4 address, or the first half of an IPv6 one.
    Endpoint Household() const;
    std::string HostText() const;

    auto operator<=>(const Endpoint&) const = default;
};

// Sends a packet, or loses it.
using PacketSink = std::function<void(const Endpoint& to, ByteView)>;

} // namespace engine::online
