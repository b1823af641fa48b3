#pragma once

#include "engine/online/link/Endpoint.h"
#include "engine/online/wire/Protocol.h"

namespace engine::online {

// A server as players name it: HOST[:PORT][#KEY], with an IPv6 host in square brackets.
struct ServerAddress {
    static constexpr std::uint16_t UsualPort = 7450;

    std::string host;
    std::uint16_t port = UsualPort;
    std::optional<PublicKey> key = {}; // only loopback and private addresses may lack it

    // These throw a line that tells a player what is wrong.
    static ServerAddress Parse(std::string_view text);
    // Of [HOST][:PORT], to listen on. Without a host it is every address of this machine; port 0 is a free
    // one.
    static Endpoint ParseOwn(std::string_view text);

    std::string Text() const;
};

} // namespace engine::online
