#pragma once

#include "engine/net/Http.h"

namespace PM {

// The one way to the net for all partners. An address may also begin with "content:" and then names a file of
// the game; what follows a "?" is dropped, and a name without a suffix finds a picture too. Only `https`, and
// `http` to this machine, is asked; anything else fails at once, with an error in the log. The answer comes
// in the next frame at the earliest, also when it fails.
class Web {
public:
    static constexpr double defaultTimeLimit = 30;              // seconds, where a request names none
    static constexpr std::uint64_t defaultSizeLimit = 16 << 20; // bytes, likewise

    static engine::Answer<engine::HttpAnswer> Send(engine::HttpRequest request);
    static engine::Answer<engine::HttpAnswer> Get(std::string address) {
        return Send(engine::HttpRequest(std::move(address)));
    }

    static bool IsContent(std::string_view address) { return address.starts_with("content:"); }
    // Whether a server may be asked at this address.
    static bool IsPermitted(std::string_view address);
};

} // namespace PM
