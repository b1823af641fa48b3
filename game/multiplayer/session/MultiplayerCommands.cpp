/*
 * Offers the multiplayer actions as static methods without state of their own, each passing its
 * request on to the module, the room's properties, or the local car and its sounds.
 */
#include "game/multiplayer/session/MultiplayerCommands.h"

#include "framework/core/Core.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/MultiplayerSoundController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(MultiplayerCommands) {
    // The header's example calls a method by its name, so a new command needs an entry here too.
    c.METHOD(Connect).METHOD(ConnectToVeltran).METHOD(Disconnect).METHOD(StartGame).METHOD(JoinGame);
    c.METHOD(SetMapProperty).METHOD(SetRoomProperty);
    c.METHOD(RespawnCar).METHOD(PlayCarHorn).METHOD(StopCarHorn).METHOD(ToggleSiren);
}

void MultiplayerCommands::Connect() {
    MultiplayerModule::Connect();
}

void MultiplayerCommands::Disconnect() {
    // Asked before Disconnect, which could change the answer; Disconnect is called either way.
    if (!MultiplayerModule::IsConnected()) Core::RequestBack();
    MultiplayerModule::Disconnect();
}

void MultiplayerCommands::StartGame() {
    MultiplayerModule::PlayGame();
}

void MultiplayerCommands::JoinGame() {
    MultiplayerModule::JoinGame();
}

void MultiplayerCommands::SetMapProperty(const std::string& value) {
    // The key is fixed, so SetRoomProperty, which ends here as well, also writes "Map".
    Nembrio::Networking::SetRoomProperty("Map", value);
}

void MultiplayerCommands::RespawnCar() {
    // Without a local car in the room nothing happens.
    if (auto car = RoomCars::GetLocalCar()) car->RespawnCar();
}

void MultiplayerCommands::PlayCarHorn() {
    MultiplayerSoundController::EnableHorn();
}

void MultiplayerCommands::StopCarHorn() {
    MultiplayerSoundController::DisableHorn();
}

void MultiplayerCommands::ToggleSiren() {
    MultiplayerSoundController::ToggleSirenState();
}

} // namespace Lotmark::Multiplayer
