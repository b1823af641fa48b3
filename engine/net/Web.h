#pragma once

#include "engine/net/Http.h"

namespace engine {

// The way to the net for what others name: partners, players and the configuration. An address may also begin
// with "content:" and then names a file of the game: what follows a "?" is dropped, and a name without a
// suffix finds a picture too. Of servers only `https` is asked, and `http` on this machine. What is refused
// fails, and the log says so. The answer comes in the next frame at the earliest.
class Web {
public:
    static constexpr std::uint64_t sizeLimit = 16 << 20; // bytes, where a request names none

    // A request that gives up after 30 seconds.
    static HttpRequest Request(std::string address);
    static Answer<HttpAnswer> Send(HttpRequest request);
    static Answer<HttpAnswer> Get(std::string address) { return Send(Request(std::move(address))); }

    static bool IsContent(std::string_view address) { return address.starts_with(contentScheme); }

private:
    static constexpr std::string_view contentScheme = "content:";
};

} // namespace engine
