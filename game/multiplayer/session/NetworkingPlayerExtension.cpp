/*
 * Answers questions about a player of the room out of ExperienceModule and MultiplayerModule, and
 * stores nothing itself.
 */
#include "game/multiplayer/session/NetworkingPlayerExtension.h"

#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/player/profile/ExperienceModule.h"

namespace Lotmark::Multiplayer {

using namespace engine;

std::string NetworkingPlayerExtension::PlayerName(const RoomPlayer& player) {
    return player ? ExperienceModule::GetPlayername(player) : "";
}

std::string NetworkingPlayerExtension::Medal(const RoomPlayer& player) {
    // The medal is text from a custom property, so it passes through Tame before it is handed on.
    return ExperienceModule::Tame(
        MultiplayerModule::GetCustomData<std::string>(player, MultiplayerModule::PlayerMedalPropertyKey()));
}

int NetworkingPlayerExtension::Level(const RoomPlayer& player) {
    return MultiplayerModule::GetCustomData<int>(player, MultiplayerModule::PlayerLevelPropertyKey());
}

// Looked up by actor id at each call. A null player has no id to ask for and gives a null handle.
Handle<MultiplayerCarController> NetworkingPlayerExtension::Car(const RoomPlayer& player) {
    return player ? MultiplayerModule::GetCarByOwner(player->actorID()) : nullptr;
}

} // namespace Lotmark::Multiplayer
