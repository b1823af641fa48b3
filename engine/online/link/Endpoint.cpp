/*
 * Translates addresses between text, the system's structures and one 16-byte form that holds both
 * IPv4 and IPv6. OfV4 puts the prefix before an IPv4 address, and Of and OfNumbers build on it, so
 * equal addresses compare equal whichever way they came in. The tests ask IsV4 first, because the
 * four IPv4 bytes start at index 12.
 */
#include "engine/online/link/Endpoint.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cstring>
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>

namespace engine::online {

namespace {

constexpr std::array<std::uint8_t, 12> V4Prefix{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0xff, 0xff};

Endpoint OfV4(const in_addr& address, std::uint16_t port) {
    Endpoint endpoint{.port = port};
    std::ranges::copy(V4Prefix, endpoint.address.begin());
    std::memcpy(&endpoint.address[V4Prefix.size()], &address, sizeof address);
    return endpoint;
}

} // namespace

Endpoint Endpoint::Loopback(std::uint16_t port) {
    return OfV4({htonl(INADDR_LOOPBACK)}, port);
}

std::optional<Endpoint> Endpoint::OfNumbers(const std::string& host, std::uint16_t port) {
    if (in_addr v4; inet_pton(AF_INET, host.c_str(), &v4) == 1) return OfV4(v4, port);
    if (Endpoint v6{.port = port}; inet_pton(AF_INET6, host.c_str(), v6.address.data()) == 1) return v6;
    return {};
}

std::vector<Endpoint> Endpoint::LookUp(const std::string& host, std::uint16_t port) {
    // Numbers need no name lookup, so this way does not block.
    if (std::optional<Endpoint> numbers = OfNumbers(host, port)) return {*numbers};
    addrinfo wanted{}, *found = nullptr;
    // Without a socket type, getaddrinfo would list each address once for every type. A failed
    // lookup gives an empty list.
    wanted.ai_socktype = SOCK_DGRAM;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) return {};
    std::vector<Endpoint> endpoints;
    for (const addrinfo* next = found; next; next = next->ai_next) endpoints.push_back(Of(*next->ai_addr));
    freeaddrinfo(found);
    return endpoints;
}

Endpoint Endpoint::OfThisMachine(std::uint16_t port) {
    Endpoint best = Loopback();
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return Loopback(port);
    // The search goes on while the best is a loopback address, so it ends at the first running
    // IPv4 interface that is something else. If there is none, loopback remains.
    for (const ifaddrs* next = all; next && best.IsLoopback(); next = next->ifa_next)
        if (next->ifa_addr && next->ifa_addr->sa_family == AF_INET && (next->ifa_flags & IFF_RUNNING))
            best = Of(*next->ifa_addr);
    freeifaddrs(all);
    // Of has overwritten the port with that of the interface's address, so it is set last.
    best.port = port;
    return best;
}

Endpoint Endpoint::Of(const sockaddr& system) {
    if (system.sa_family == AF_INET) {
        const auto& v4 = reinterpret_cast<const sockaddr_in&>(system);
        return OfV4(v4.sin_addr, ntohs(v4.sin_port));
    }
    // Every family but AF_INET is read as IPv6, so a caller must pass one of these two.
    const auto& v6 = reinterpret_cast<const sockaddr_in6&>(system);
    return {std::bit_cast<decltype(address)>(v6.sin6_addr), ntohs(v6.sin6_port)};
}

// IPv4 goes out in its mapped form too, which needs an IPv6 socket that also carries IPv4.
sockaddr_in6 Endpoint::ToSystem() const {
    return {AF_INET6, htons(port), 0, std::bit_cast<in6_addr>(address), 0};
}

bool Endpoint::IsV4() const {
    return std::equal(V4Prefix.begin(), V4Prefix.end(), address.begin());
}

bool Endpoint::IsAny() const {
    return address == Endpoint().address || address == OfV4({INADDR_ANY}, 0).address;
}

bool Endpoint::IsLoopback() const {
    return IsV4() ? address[12] == 127 : address == std::bit_cast<decltype(address)>(in6addr_loopback);
}

bool Endpoint::IsPrivate() const {
    if (IsLoopback()) return true;
    if (!IsV4()) return (address[0] & 0xfe) == 0xfc || (address[0] == 0xfe && (address[1] & 0xc0) == 0x80);
    int first = address[12], second = address[13];
    // The mask keeps 172.16 to 172.31: 31 & 0xf0 is 16, but 32 & 0xf0 is 32.
    return first == 10 || (first == 172 && (second & 0xf0) == 16) || (first == 192 && second == 168) ||
           (first == 169 && second == 254);
}

// The port is left at 0, so two endpoints of one household compare equal.
Endpoint Endpoint::Household() const {
    Endpoint household{address};
    if (!IsV4()) std::fill(household.address.begin() + 8, household.address.end(), 0);
    return household;
}

std::string Endpoint::HostText() const {
    char text[INET6_ADDRSTRLEN];
    return IsV4() ? inet_ntop(AF_INET, &address[V4Prefix.size()], text, sizeof text)
                  : inet_ntop(AF_INET6, address.data(), text, sizeof text);
}

} // namespace engine::online
