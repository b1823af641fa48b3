#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"
#include "game/multiplayer/missions/JointPay.h"
#include "game/multiplayer/missions/SlotTable.h"
#include "game/player/profile/RoomPlayer.h"

#include <optional>
#include <set>

namespace Lotmark {

class JointVerdict;
class LotmarkMission;

// The way of a joint mission from its panel to its end, for the MultiplayerMissionManager. Each member loads
// the level, and when the last has done so the master names the moment at which all set off.
class JointRun {
public:
    std::vector<RoomPlayer> starters; // by slot

    // What the room tells. The first three come from the master.
    void HearClosed(const SlotTable& table, const std::string& missionId);
    void HearBegins(const SlotTable& table, const std::string& missionId); // an empty one: it does not
    void HearStartTime(const std::string& missionId) { timedMissions.insert(missionId); }
    void HearDecidingHit(const std::string& missionId);

    std::string wanted; // the mission that the player has asked to join
    // Whether a start time, on the room's clock, can be meant for what he has loaded.
    bool MayBeTimed(const std::string& missionId, double time);

    void GiveStartTimes(); // as the master, to each mission whose players have all loaded
    void OnLevelLoaded();
    bool IsOn() const { return bool(mission); }
    void OnRoomEntered() { timedMissions.clear(); }
    void End();

private:
    static void LetGo(); // back to waiting in his panel
    static engine::Routine GiveUpTable();
    void Begin(const std::string& missionId);
    void ForgetLast();
    static engine::Routine GiveUpWaiting();

    engine::Ref<LotmarkMission> mission; // that the local player plays; none between runs
    std::vector<engine::Subscription> ending;
    JointPay pay;
    engine::Ref<JointVerdict> verdict;   // of a race
    std::optional<double> latestStart;   // that he waits for in this run
    engine::RunningRoutine waiting;      // for what the master has to say
    std::set<std::string> timedMissions; // whose present run has its start time; any player may become master
};

} // namespace Lotmark
