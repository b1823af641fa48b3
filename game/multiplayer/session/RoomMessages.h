#pragma once

#include "framework/networking/IPlayer.h"
#include "game/player/profile/RoomPlayer.h"

namespace engine::online {
struct Target;
}

namespace Lotmark::Multiplayer {

// Hands what the games of a room tell each other to those whom it concerns. One with a value of the wrong
// kind is dropped.
struct RoomMessages {
    using Value = Nembrio::Networking::Value;

    static void RaiseEvent(std::uint8_t code, const Value& content, engine::online::Target receivers);
    static void OnEventCall(std::uint8_t code, const Value& content, int senderID);
    static void OnMessageReceived(int id, const Value& first, const Value& second, const Value& third);

    // What a tester may ask of a game.
    static void DisplayDiagnosticData();
    static std::string PrintRoomData();
    static std::string PrintNetworkPlayer(const RoomPlayer& player);
    static std::string GetPropertyString(const Value& value);
};

} // namespace Lotmark::Multiplayer
