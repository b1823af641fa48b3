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

private:
    inline static std::map<std::string, Players> slots;
};

} // namespace Lotmark
