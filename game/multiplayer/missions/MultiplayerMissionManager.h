#pragma once

#include "engine/base/Event.h"
#include "framework/core/services/RunningService.h"
#include "framework/networking/IPlayer.h"
#include "game/multiplayer/missions/JointRun.h"
#include "game/player/profile/RoomPlayer.h"

namespace Lotmark {

class LotmarkMission;

// Knows who takes part in which joint mission, invites the others, and starts and ends it for all. What it
// knows stands in the room: each player's properties say where he belongs, and the master keeps the slots,
// whether he takes part or not. A player whose seat is only kept counts as gone.
class MultiplayerMissionManager final : public Nembrio::RunningService<MultiplayerMissionManager> {
    DESCRIBED(MultiplayerMissionManager)

public:
    using Players = std::vector<RoomPlayer>; // by slot; none for a free one

    // Properties of each player.
    static constexpr std::string_view MissionIdProperty = "MissionID"; // empty: none
    static constexpr std::string_view MissionStartedProperty = "MissionStarted";
    // Of the route for which he has asked; negative without one.
    static constexpr std::string_view MissionSeedProperty = "MissionSeed";
    // He knows that it is about to begin.
    static constexpr std::string_view MissionClosedProperty = "MissionClosed";
    static constexpr std::string_view MissionLoadedProperty = "MissionLoaded"; // until the start time comes
    static constexpr std::string_view MissionCompletedProperty = "MissionCompleted";   // his last one
    static constexpr std::string_view MissionFinishTimeProperty = "MissionFinishTime"; // seconds of that one
    // Of a race: the last waypoint that he has passed.
    static constexpr std::string_view MissionProgressProperty = "MissionProgress";
    // Of a chase, as he has counted them.
    static constexpr std::string_view MissionHitsProperty = "MissionHits";

    static bool IsPresent(const RoomPlayer& player);
    static std::string MissionOf(const RoomPlayer& player);
    static bool IsAt(const RoomPlayer& player, const std::string& missionId); // at its table, or playing it
    static bool IsMissionStarted(const std::string& missionId);
    static int PlayersAssignedForMission(const std::string& missionId);
    static SlotTable GetPlayerIdsForMission(const std::string& missionId);
    static Players GetPlayersForMission(const std::string& missionId);         // empty while it has no table
    static int SlotOf(const RoomPlayer& player, const std::string& missionId); // -1 without one

    // Why the master will give the local player no slot: the key of a text, or empty.
    static std::string Refusal(const LotmarkMission& mission);

    // Who was to set off in the local player's last joint mission, by slots. The table forgets each at his
    // end, which may come while others still load.
    static Players& Starters();

    // The master answers through the room. Only what he has asked for starts for him.
    static void AskToJoin(const std::string& missionId, int seed = -1); // of the route that he sees, if any
    static bool IsAtTable() { return !Current().run.wanted.empty(); }   // until he leaves it, or has played
    static bool IsRunning() { return Current().run.IsOn(); } // the mission that he has begun with the others
    static bool MayBeTimed(const std::string& missionId, double time) {
        return Current().run.MayBeTimed(missionId, time);
    }

    // These two are for the master.
    static bool RegisterPlayerForMission(const RoomPlayer& player, const std::string& missionId);
    static void UnregisterGlobal(int actorID, const std::string& missionId);

    // Without an identifier he leaves the mission that he is in.
    static void UnregisterPlayer(const RoomPlayer& player, std::string missionId, bool clearProperty);
    static void ChangePlayerSlot(const RoomPlayer& player, const std::string& missionId, int slot);

    // While his frames stand the local player would load no mission. So he leaves his seat, and sits down
    // again when he is back.
    static void OnPaused(bool isPaused);

    // The local player wants no invitation there for as long as who has sent him one waits.
    static void Refuse(const RoomPlayer& inviter, const std::string& missionId);
    static bool HasRefused(const std::string& missionId) { return Current().refusals.contains(missionId); }

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    using Value = Nembrio::Networking::Value;

    static void OnMessageReceived(int id, const Value& first, const Value& second, const Value& third);
    static void SeatWithRoute(const RoomPlayer& player, const std::string& missionId);
    static void PlayerConnected(const RoomPlayer& player);
    static void SitDownAgain();
    static void PlayerPropertyChanged(const RoomPlayer& player, const std::string& key, const Value& value);
    static void RoomPropertyChanged(const std::string& key, const Value& value);
    static void MasterChanged(const RoomPlayer& master);
    static void FreeAbandonedSlots();
    static void ForgetRefusals();
    static void CloseTable(const std::string& missionId);
    static engine::Routine Begin(std::string missionId);
    void AwaitInvitation();

    JointRun run;
    std::set<std::string> closedTables;         // nobody joins, leaves or moves; only the master knows them
    engine::RunningRoutine invitingMe;          // to where others wait when he comes
    std::map<std::string, RoomPlayer> refusals; // by mission: who had invited him
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark
