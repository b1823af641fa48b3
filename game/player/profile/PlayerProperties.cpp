/*
 * Reads and writes the properties that the players of a room share, such as name, medal, level and
 * vehicle, and keeps fetched profile pictures by actor id. The property keys come from the
 * multiplayer configuration. A null player reads as default values, and writing a property to him
 * does nothing. SetAvatar adds to the kept pictures when a download ends, GetAvatar looks them up,
 * and the two Forget methods drop them when a player or a whole room is done with.
 */
#include "game/player/profile/PlayerProperties.h"

#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"
#include "game/common/properties/PropertyManager.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/player/profile/FacebookUtil.h"
#include "game/player/profile/LotmarkFacebook.h"
#include "game/player/profile/NetworkingPlayerExtension.h"
#include "game/player/profile/PlayerProfileManager.h"

namespace Lotmark {

using namespace engine;
using Multiplayer::NetworkingPlayerExtension;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(PlayerProperties) {
    c.Base<Nembrio::CoreService>();
}

namespace {

// It comes from another player and goes into an address.
bool IsPictureID(std::string_view id) {
    constexpr std::size_t longest = 32;
    // Digits alone cannot change the shape of an address, as a slash or a question mark could.
    // "1234" passes; "12a4", an empty text and 33 digits do not.
    return !id.empty() && id.size() <= longest && id.find_first_not_of("0123456789") == id.npos;
}

bool IsDefaultPictureID(const std::string& id) {
    Ref<BrimHoltProperty> definition = PropertyManager::GetBrimHoltProperty(Social::LotmarkFacebook::FBIDKey);
    // Without a definition no id counts as the default, and SetAvatar goes on to look for a
    // picture.
    return definition && definition->defaultValue == id;
}

} // namespace

const std::string& PlayerProperties::PlayerNamePropertyKey() {
    return Multiplayer::MultiplayerModule::Config().playerNameKey;
}

const std::string& PlayerProperties::PlayerVehiclePropertyKey() {
    return Multiplayer::MultiplayerModule::Config().playerVehicleKey;
}

const std::string& PlayerProperties::PlayerMissionVehiclePropertyKey() {
    return Multiplayer::MultiplayerModule::Config().playerMissionVehicleKey;
}

const std::string& PlayerProperties::PlayerMedalPropertyKey() {
    return Multiplayer::MultiplayerModule::Config().playerMedalKey;
}

const std::string& PlayerProperties::PlayerLevelPropertyKey() {
    return Multiplayer::MultiplayerModule::Config().playerLevelKey;
}

const std::string& PlayerProperties::PlayerIsRewindingKey() {
    return Multiplayer::MultiplayerModule::Config().playerIsRewindingKey;
}

void PlayerProperties::SetCustomData(const RoomPlayer& player, std::string_view key, Value value) {
    if (player) player->SetPlayerProperty(key, std::move(value));
}

void PlayerProperties::SetPlayerInfos(const RoomPlayer& player) {
    // A name to begin with, taken from the actor id: actor 3 becomes "Player 3".
    if (player) player->SetPlayerProperty(PlayerNamePropertyKey(), Format("Player {0}", player->actorID()));
}

std::string PlayerProperties::MyPlayerName() {
    return NetworkingPlayerExtension::PlayerName(Networking::myPlayer());
}

void PlayerProperties::SetMyPlayerName(const std::string& name) {
    SetCustomData(Networking::myPlayer(), PlayerNamePropertyKey(), name);
}

std::string PlayerProperties::MyMedal() {
    return NetworkingPlayerExtension::Medal(Networking::myPlayer());
}

void PlayerProperties::SetMyMedal(const std::string& medal) {
    SetCustomData(Networking::myPlayer(), PlayerMedalPropertyKey(), medal);
}

int PlayerProperties::MyLevel() {
    return NetworkingPlayerExtension::Level(Networking::myPlayer());
}

void PlayerProperties::SetMyLevel(int level) {
    SetCustomData(Networking::myPlayer(), PlayerLevelPropertyKey(), level);
}

void PlayerProperties::ShowMyHonours() {
    // Without a room player there is nothing to compare with, and the setters would do nothing.
    if (!Networking::myPlayer()) return;
    std::string chosen = PlayerProfileManager::GetPlayerChosenMedalId(), count;
    // What the others see is the count on the current level, not the medal's id: 3 is sent as "3".
    // With no medal chosen, an unknown one or a count of zero the text stays empty, which clears
    // an earlier count.
    if (auto medal = chosen.empty() ? std::nullopt : PlayerProfileManager::GetMedalProperty(chosen);
        medal && medal->GetAmountOnCurrentLevel() > 0)
        count = std::to_string(medal->GetAmountOnCurrentLevel());
    // Compared first, so that repeated calls do not set a property that already has this value.
    if (count != MyMedal()) SetMyMedal(count);
    if (int level = PlayerProfileManager::GetPlayerMilestoneLevel(); level != MyLevel()) SetMyLevel(level);
}

std::string PlayerProperties::GetPlayerVehicleType(const RoomPlayer& player) {
    return GetCustomData<std::string>(player, PlayerVehiclePropertyKey());
}

std::string PlayerProperties::GetPlayerMissionVehicleType(const RoomPlayer& player) {
    return GetCustomData<std::string>(player, PlayerMissionVehiclePropertyKey());
}

Ref<Sprite> PlayerProperties::GetAvatar(const RoomPlayer& player) {
    // A null player is looked up under -1, so callers need not test for him.
    auto found = Current().pictures.find(player ? player->actorID() : -1);
    return found == Current().pictures.end() ? nullptr : found->second;
}

void PlayerProperties::SetAvatar(const RoomPlayer& player, Handle<Image> image) {
    std::string id = GetCustomData<std::string>(player, Social::LotmarkFacebook::FBIDKey);
    // A null player reads as an empty id, which is refused here. That is why the lines below may
    // use the player unchecked.
    if (!image || !IsPictureID(id)) return;
    // Cleared before the rest, so that a reused image does not show the previous player while the
    // download runs, or after it fails.
    image->SetOverrideSprite(nullptr);
    if (IsDefaultPictureID(id)) return void(Current().pictures.erase(player->actorID()));
    // Kept by actor and not by picture id, so a known picture is used again without a download
    // until it is forgotten.
    if (Ref<Sprite> known = GetAvatar(player)) {
        Log::InfoFormat("SetAvatar fbAvatars contains {0}'s image ",
                        NetworkingPlayerExtension::PlayerName(player));
        return image->SetOverrideSprite(known);
    }
    Log::InfoFormat("SetAvatar facebook ID: {0} ", id);
    Social::FacebookUtil::GetProfileImage(id, [player, image](Ref<Texture> texture) {
        // By the time of the answer the image may be gone, so it is tested again below. The
        // captured reference keeps the player object, so his actor id can still be read after he
        // has left.
        if (!texture) return;
        auto picture = Make<Sprite>(texture);
        if (image) image->SetOverrideSprite(picture);
        // Kept only if the actor id still leads to this same player. Otherwise a late answer could
        // put the picture under someone else, or bring it back after it was forgotten.
        if (Networking::GetPlayer(player->actorID()) == player)
            Current().pictures[player->actorID()] = picture;
    });
}

void PlayerProperties::ForgetAvatar(const RoomPlayer& player) {
    // Unlike GetAvatar, this needs a player that is not null.
    Current().pictures.erase(player->actorID());
}

void PlayerProperties::ForgetAvatars() {
    Current().pictures.clear();
}

} // namespace Lotmark
