#pragma once

#include <string>

namespace Lotmark::Multiplayer {

// What buttons and testers ask of the room.
//
//     <call class="Lotmark.Multiplayer.MultiplayerCommands" method="Connect"/>
class MultiplayerCommands {
public:
    static void Connect();
    static void ConnectToVeltran() { Connect(); }
    static void Disconnect(); // without a connection it also asks for "back"
    static void StartGame();
    static void JoinGame();
    static void SetMapProperty(const std::string& value);
    static void SetRoomProperty(const std::string& value) { SetMapProperty(value); }

    // The others hear of these.
    static void RespawnCar();
    static void PlayCarHorn();
    static void StopCarHorn();
    static void ToggleSiren();
};

} // namespace Lotmark::Multiplayer
