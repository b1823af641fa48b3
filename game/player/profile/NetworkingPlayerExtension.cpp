/*
 * Answers what other code asks about a player in a room: his name, medal, level and car.
 */
#include "game/player/profile/NetworkingPlayerExtension.h"

#include "game/multiplayer/cars/RoomCars.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/PlayerProperties.h"

namespace Lotmark::Multiplayer {

using namespace engine;

std::string NetworkingPlayerExtension::PlayerName(const RoomPlayer& player) {
    // Null is GetPlayername's default argument and means the local player, so without this test a
    // missing player would appear under the local name.
    return player ? ExperienceModule::GetPlayername(player) : "";
}

std::string NetworkingPlayerExtension::Medal(const RoomPlayer& player) {
    // This text comes from the player's room data, so it gets the same limits as a name: 24
    // letters on one line.
    return ExperienceModule::Tame(
        PlayerProperties::GetCustomData<std::string>(player, PlayerProperties::PlayerMedalPropertyKey()));
}

int NetworkingPlayerExtension::Level(const RoomPlayer& player) {
    return PlayerProperties::GetCustomData<int>(player, PlayerProperties::PlayerLevelPropertyKey());
}

Handle<MultiplayerCarController> NetworkingPlayerExtension::Car(const RoomPlayer& player) {
    return player ? RoomCars::GetCarByOwner(player->actorID()) : nullptr;
}

} // namespace Lotmark::Multiplayer
