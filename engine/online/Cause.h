#pragma once

#include <cstdint>
#include <string_view>

namespace engine::online {

// Why a connection ended, or never came about, against the client's will.
enum class Cause : std::uint8_t {
    ExceptionOnConnect,         // no answer in 5 s
    SecurityExceptionOnConnect, // the server has another key, or is a public one whose key is not known
    MaxCcuReached,              // the server is full
    DisconnectByClientTimeout,  // 10 s of silence
    DisconnectByServerLogic,    // thrown out, or the server was stopped
    InvalidRegion,              // no server is known for the region
    InternalReceiveException,   // the server's bytes made no sense
    PlaysElsewhere,             // his key has come in by another link, which has taken his seat
};

// The member's name, as written above.
std::string_view NameOf(Cause);

} // namespace engine::online
