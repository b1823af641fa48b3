#include "game/multiplayer/session/MultiplayerModule.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStateService.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/flow/states/MenuState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/MultiplayerSession.h"
#include "game/multiplayer/session/NetworkingPlayerExtension.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "game/player/profile/FacebookUtil.h"
#include "game/player/profile/LotmarkFacebook.h"

namespace Lotmark::Multiplayer {

using namespace engine;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

namespace {

std::string SavedViewGroupKey() {
    return MultiplayerModule::ViewGroupPropertyKey() + "!";
}

// A group that nobody else is in, also if he starts the same level in the same instant.
int GroupOfOne() {
    return MultiplayerModule::HashOf(Format("{0}{1}/{2}", GameplaySettings::LevelName->Value(),
                                            Networking::timestamp(), Networking::myID()));
}

// It comes from another player and goes into an address.
bool IsPictureID(std::string_view id) {
    constexpr std::size_t longest = 32;
    return !id.empty() && id.size() <= longest && id.find_first_not_of("0123456789") == id.npos;
}

bool IsDefaultPictureID(const std::string& id) {
    Ref<BrimHoltProperty> definition = PropertyManager::GetBrimHoltProperty(Social::LotmarkFacebook::FBIDKey);
    return definition && definition->defaultValue == id;
}

} // namespace

void MultiplayerModule::SetCustomData(const RoomPlayer& player, std::string_view key, Value value) {
    if (player) player->SetPlayerProperty(key, std::move(value));
}

void MultiplayerModule::SetPlayerInfos(const RoomPlayer& player) {
    if (player) player->SetPlayerProperty(PlayerNamePropertyKey(), Format("Player {0}", player->actorID()));
}

std::string MultiplayerModule::MyPlayerName() {
    return NetworkingPlayerExtension::PlayerName(Networking::myPlayer());
}

void MultiplayerModule::SetMyPlayerName(const std::string& name) {
    SetCustomData(Networking::myPlayer(), PlayerNamePropertyKey(), name);
}

std::string MultiplayerModule::MyMedal() {
    return NetworkingPlayerExtension::Medal(Networking::myPlayer());
}

void MultiplayerModule::SetMyMedal(const std::string& medal) {
    SetCustomData(Networking::myPlayer(), PlayerMedalPropertyKey(), medal);
}

int MultiplayerModule::MyLevel() {
    return NetworkingPlayerExtension::Level(Networking::myPlayer());
}

void MultiplayerModule::SetMyLevel(int level) {
    SetCustomData(Networking::myPlayer(), PlayerLevelPropertyKey(), level);
}

std::string MultiplayerModule::GetPlayerVehicleType(const RoomPlayer& player) {
    return GetCustomData<std::string>(player, PlayerVehiclePropertyKey());
}

std::string MultiplayerModule::GetPlayerMissionVehicleType(const RoomPlayer& player) {
    return GetCustomData<std::string>(player, PlayerMissionVehiclePropertyKey());
}

// View groups.

int MultiplayerModule::HashOf(std::string_view text) {
    std::uint32_t bits = 2166136261u; // FNV-1a
    for (unsigned char letter : text) bits = (bits ^ letter) * 16777619u;
    int hash = int(bits);
    bool isTaken = (hash >= -2 && hash <= LobbyHash) || hash == UiHideHash;
    return isTaken ? hash + 100 : hash;
}

void MultiplayerModule::SetViewHash(int hash) {
    SetCustomData(Networking::myPlayer(), ViewGroupPropertyKey(), hash);
    if (hash != UiHideHash) SetCustomData(Networking::myPlayer(), SavedViewGroupKey(), hash);
}

void MultiplayerModule::RestoreViewHash() {
    RoomPlayer me = Networking::myPlayer();
    SetCustomData(me, ViewGroupPropertyKey(), GetCustomData<int>(me, SavedViewGroupKey()));
}

void MultiplayerModule::CalculateViewHash() {
    if (!Networking::myPlayer()) return;
    if (LevelsConfigHelper::IsLobby()) return SetViewHash(LobbyHash);
    std::string level = GameplaySettings::LevelName->Value();
    Ref<LotmarkMission> mission = LevelsConfigHelper::GetMission(level);
    if (!mission || !mission->IsMultiplayer()) return SetViewHash(GroupOfOne());
    SetCustomData(Networking::myPlayer(), MultiplayerMissionManager::MissionLoadedProperty, true);
    SetViewHash(HashOf(level));
}

void MultiplayerModule::JoinFirstViewGroup() {
    std::string level = GameplaySettings::LevelName->Value();
    if (!level.empty() && level != MiscConfigNode::FirstLevelIdentifier) return SetViewHash(GroupOfOne());
    SetViewHash(As<MenuState>(Core::States()->CurrentState()) ? MenuHash : LobbyHash);
}

void MultiplayerModule::OnPlayerPropertyChanged(const RoomPlayer& player, const std::string& key,
                                                const Value& value) {
    if (key == PlayerIsRewindingKey()) {
        if (Car car = GetCarByOwner(player->actorID())) car->OnRewindingChanged(value.Or(false));
    }
    if (key != ViewGroupPropertyKey() || !value.As<int>()) return;
    TakeViewGroup(player->actorID(), value.Or(0));
}

// The own car comes last: whether it stands inside another depends on who is in its group now.
void MultiplayerModule::TakeViewGroup(int actorID, int group) {
    constexpr float withinTouch = 6; // metres
    if (actorID == Networking::myID()) {
        for (const Car& other : Cars) {
            if (other && other->ownerID != actorID) other->UpdateViewGroup();
        }
        for (const TrafficCar& other : TrafficCars) {
            if (other) other->UpdateViewGroup();
        }
    }
    Car car = GetCarByOwner(actorID), own = GetLocalCar();
    if (!car) return;
    car->OnViewGroupChanged(group);
    if (own && own != car && Distance(own->Transform().Position(), car->Transform().Position()) < withinTouch)
        own->UpdateViewGroup();
}

// Pictures.

void MultiplayerModule::OnPlayerDisconnected(const RoomPlayer& player) {
    Log::InfoFormat("### PlayerDisconnected {0}", player->actorID());
    Current().FbAvatars.erase(player->actorID());
}

Ref<Sprite> MultiplayerModule::GetAvatar(const RoomPlayer& player) {
    auto found = Current().FbAvatars.find(player ? player->actorID() : -1);
    return found == Current().FbAvatars.end() ? nullptr : found->second;
}

void MultiplayerModule::SetAvatar(const RoomPlayer& player, Handle<Image> image) {
    std::string id = GetCustomData<std::string>(player, Social::LotmarkFacebook::FBIDKey);
    if (!image || !IsPictureID(id)) return;
    image->SetOverrideSprite(nullptr);
    if (IsDefaultPictureID(id)) return void(Current().FbAvatars.erase(player->actorID()));
    if (Ref<Sprite> known = GetAvatar(player)) {
        Log::InfoFormat("SetAvatar fbAvatars contains {0}'s image ",
                        NetworkingPlayerExtension::PlayerName(player));
        return image->SetOverrideSprite(known);
    }
    Log::InfoFormat("SetAvatar facebook ID: {0} ", id);
    Social::FacebookUtil::GetProfileImage(id, [player, image](Ref<Texture> texture) {
        if (!texture) return;
        auto picture = Make<Sprite>(texture);
        if (image) image->SetOverrideSprite(picture);
        if (Networking::GetPlayer(player->actorID()) == player)
            Current().FbAvatars[player->actorID()] = picture;
    });
}

} // namespace Lotmark::Multiplayer
