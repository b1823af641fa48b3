#pragma once

#include "framework/core/services/RunningService.h"
#include "framework/networking/IPlayer.h"
#include "game/player/profile/RoomPlayer.h"

#include <map>

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace Lotmark {

// What the players of a room show each other of themselves, and the pictures of their profiles.
class PlayerProperties final : public Nembrio::RunningService<PlayerProperties> {
    DESCRIBED(PlayerProperties)

public:
    using Value = Nembrio::Networking::Value;

    static const std::string& PlayerNamePropertyKey();
    static const std::string& PlayerVehiclePropertyKey();
    static const std::string& PlayerMissionVehiclePropertyKey();
    static const std::string& PlayerMedalPropertyKey();
    static const std::string& PlayerLevelPropertyKey();
    static const std::string& PlayerIsRewindingKey();

    template <class T>
    static T GetCustomData(const RoomPlayer& player, std::string_view key) { // zero unless it is a T
        return player ? player->GetPlayerProperty(key).Or(T()) : T();
    }
    static void SetCustomData(const RoomPlayer& player, std::string_view key, Value value);

    static void SetPlayerInfos(const RoomPlayer& player);
    static std::string MyPlayerName();
    static void SetMyPlayerName(const std::string& name);
    static std::string MyMedal();
    static void SetMyMedal(const std::string& medal);
    static int MyLevel();
    static void SetMyLevel(int level);
    static void ShowMyHonours(); // medal and level, if they have changed
    static std::string GetPlayerVehicleType(const RoomPlayer& player);
    static std::string GetPlayerMissionVehicleType(const RoomPlayer& player);

    static engine::Ref<engine::Sprite> GetAvatar(const RoomPlayer& player); // none until it was fetched
    static void SetAvatar(const RoomPlayer& player, engine::Handle<engine::Image> image);
    static void ForgetAvatar(const RoomPlayer& player);
    static void ForgetAvatars(); // of a room that he has left

protected:
    void Initialize() override {}
    void Deinitialize() override {}

private:
    std::map<int, engine::Ref<engine::Sprite>> pictures; // by actor id
};

} // namespace Lotmark
