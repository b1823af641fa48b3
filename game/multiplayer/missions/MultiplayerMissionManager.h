#pragma once

#include "framework/networking/IPlayer.h"

namespace Lotmark {

// Who takes part in which joint mission.
class MultiplayerMissionManager {
public:
    using Players = std::vector<engine::Ref<Nembrio::Networking::IPlayer>>; // by slot; none for a free one

    // Empty while nobody has opened the mission.
    static Players& GetPlayersForMission(const std::string& missionId) { return slots[missionId]; }
    static int SlotOf(const engine::Ref<Nembrio::Networking::IPlayer>& player, const std::string& missionId) {
        const Players& players = GetPlayersForMission(missionId);
        auto found = std::ranges::find(players, player);
        return player && found != players.end() ? int(found - players.begin()) : -1;
    }
    static constexpr std::string_view MissionStartedKey = "MissionStarted"; // a property of each player

    static int PlayersAssignedForMission(const std::string& missionId) {
        return int(std::ranges::count_if(GetPlayersForMission(missionId),
                                         [](const auto& player) { return bool(player); }));
    }
    static bool IsMissionStarted(const std::string& missionId) {
        return std::ranges::any_of(GetPlayersForMission(missionId), [](const auto& player) {
            return player && player->GetPlayerProperty(MissionStartedKey).Or(false);
        });
    }
    static void UnregisterPlayer(const Players::value_type& player, const std::string& missionId, bool) {
        if (int slot = SlotOf(player, missionId); slot >= 0) GetPlayersForMission(missionId)[slot] = nullptr;
    }
    static void ChangePlayerSlot(const Players::value_type& player, const std::string& missionId, int slot) {
        Players& players = GetPlayersForMission(missionId);
        int own = SlotOf(player, missionId);
        if (own >= 0 && slot < std::ssize(players) && !players[slot]) std::swap(players[own], players[slot]);
    }

private:
    inline static std::map<std::string, Players> slots;
};

} // namespace Lotmark
