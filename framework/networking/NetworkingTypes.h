#pragma once

#include "engine/online/Value.h"

namespace Nembrio::Networking {

// What a message or a property carries.
using Value = engine::online::Value;

enum class ConnectionMode {
    Veltran = 0,           // plain rooms
    Matchmaking = 1,       // a named room that fills to a fixed number of players
    CustomMatchmaking = 5, // rooms found by queries
};

enum class ConnectionStatus { NotConnected, InLobby, InRoom, InGame };

enum class NetworkTargets { Others, All };

enum class StartGameMode { Normal, ConnectingAfterStart, Reconnecting };

// Where the server stands. The numbers are stored; `none` is whichever answers first.
enum class RegionCode { eu, us, asia, jp, none, au, usw, sa, cae, kr, in, ru, rue };

// Properties that the layer itself writes.
inline constexpr std::string_view StartGameTimeKey = "_StartGameTime"; // of the room: server time, ms
inline constexpr std::string_view PingKey = "ping";                    // of a player: round trip, ms

} // namespace Nembrio::Networking
