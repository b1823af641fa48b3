/*
 * Takes the local player through a joint mission, driven by the room's messages and the loading of
 * levels. HearClosed answers the master and starts a short wait, HearBegins ends that wait and
 * calls Begin, OnLevelLoaded starts a longer wait for the start time, and End tells the others the
 * result. A set mission means that a run is on, and most steps check it first. What the others
 * need to know goes out as custom data of the local player, in an order on which their
 * leaderboards rely.
 */
#include "game/multiplayer/missions/JointRun.h"

#include "engine/base/MainThread.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/multiplayer/missions/JointVerdict.h"
#include "game/multiplayer/missions/MultiplayerMissionGenerator.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/player/profile/PlayerProperties.h"

namespace Lotmark {

using namespace engine;
using Multiplayer::MultiplayerModule;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;
using Manager = MultiplayerMissionManager;

namespace {

void TellOfMyself(std::string_view key, Networking::Value value) {
    PlayerProperties::SetCustomData(Networking::myPlayer(), key, std::move(value));
}

// Null players are dropped first. An empty list counts as not loaded, since all_of would say yes
// to it and the master would time a mission without players.
bool HaveAllLoaded(Manager::Players players) {
    std::erase(players, nullptr);
    return !players.empty() && std::ranges::all_of(players, [](const RoomPlayer& player) {
        return PlayerProperties::GetCustomData<bool>(player, Manager::MissionLoadedProperty);
    });
}

// He may have left since the master wrote that down.
bool IsSeated(const SlotTable& table, const std::string& missionId) {
    return table.Holds(Networking::myID()) && Manager::IsAt(Networking::myPlayer(), missionId);
}

} // namespace

// The master counts on whoever answers, so from here on he can't leave, unless the master says nothing more.
void JointRun::HearClosed(const SlotTable& table, const std::string& missionId) {
    // Ignored if he has asked for another mission, plays already, or has no seat at this table.
    if (wanted != missionId || mission || !IsSeated(table, missionId)) return;
    TellOfMyself(Manager::MissionClosedProperty, missionId);
    if (auto panel = Core::UI()->GetWindow<UIMissionPanel>()) panel->HoldForStart(true);
    waiting = Core::TarselHost()->StartRoutine(GiveUpTable());
}

// HearBegins stops this wait. If the master stays silent for 5 seconds, the player goes back to
// waiting in his panel.
Routine JointRun::GiveUpTable() {
    constexpr float patience = 5; // seconds
    co_await RealSeconds(patience);
    LetGo();
}

// Withdraws the answer to the master before the panel is released and asks for a slot again.
void JointRun::LetGo() {
    TellOfMyself(Manager::MissionClosedProperty, "");
    if (auto panel = Core::UI()->GetWindow<UIMissionPanel>()) {
        panel->HoldForStart(false);
        panel->AskForSlot(); // while it was closed, the table took nobody
        panel->UpdateContent();
    }
}

void JointRun::HearBegins(const SlotTable& table, const std::string& missionId) {
    Log::InfoFormat("## MissionBegins mission '{0}'", missionId);
    // Done before the checks below, so that those who don't play it also know that its new run has
    // no start time yet. Any of them may be the master when it is due.
    timedMissions.erase(missionId);
    if (wanted != missionId || mission) return;
    waiting.Stop();
    // Begun without him, or not at all: the table that came with the message decides.
    if (!IsSeated(table, missionId)) return LetGo();
    TellOfMyself(Manager::MissionClosedProperty, "");
    // Kept apart from the table, which players leave as they finish. HearDecidingHit still has to
    // know them then.
    starters.clear();
    for (int actor : table.actors) starters.push_back(Networking::GetPlayer(actor));
    Begin(missionId);
}

void JointRun::Begin(const std::string& missionId) {
    mission = LevelsConfigHelper::GetMission(missionId);
    if (!mission) return;
    // The limit for start times belongs to one run, and MayBeTimed sets it anew.
    latestStart.reset();

    if (auto panel = Core::UI()->GetWindow<UIMissionPanel>()) panel->HideOnStart();
    GameplayCommands::LoadLevel(missionId);
    Multiplayer::ViewGroups::SetViewHash(Multiplayer::ViewGroups::HashOf(missionId));
    // Emptied before the new run is announced, or the others could read the time and progress of
    // his last one as belonging to this.
    for (std::string_view ofLastRun : {Manager::MissionFinishTimeProperty, Manager::MissionProgressProperty})
        TellOfMyself(ofLastRun, {});
    TellOfMyself(Manager::MissionStartedProperty, true);

    // Must come before the new verdict is added: it takes the old one off its mission and makes
    // the pay whole again, perhaps for the very same mission.
    ForgetLast();
    if (!MissionFacts::Chase(*mission)) mission->AddComponent(verdict = Make<JointVerdict>());
    ending.clear();
    // Weighs the pay as soon as the mission is no longer running. End empties mission, after which
    // this does nothing.
    ending.push_back(mission->StatusChanged.Add([this](auto&, Nembrio::Missions::MissionStatus) {
        if (mission && !mission->IsStarted()) pay.Weigh(*mission);
    }));
    for (auto* end : {&mission->Completed, &mission->Failed})
        ending.push_back(end->Add([this](Nembrio::Missions::IMission&) { End(); }));
}

// End doesn't call this, so the reduced pay and the verdict stay until another level is loaded or
// the next run begins.
void JointRun::ForgetLast() {
    pay.Restore();
    if (Ref<JointVerdict> last = std::exchange(verdict, nullptr)) last->Leave();
}

void JointRun::OnLevelLoaded() {
    if (!mission) return ForgetLast();
    // Another level was loaded in the meantime, so this run is over.
    if (mission != LevelsConfigHelper::LoadedMission()) return End();

    waiting = Core::TarselHost()->StartRoutine(GiveUpWaiting());
    // He has lost the room while the level loaded, so no start time will come.
    if (Manager::MissionOf(Networking::myPlayer()).empty())
        Post([] { GameplayCommands::AbandonMissionOfLostRoom(); });
}

// A master who says nothing, or puts the start off for ever, would hold his car for good.
bool JointRun::MayBeTimed(const std::string& missionId, double time) {
    constexpr double longestWait = 10; // seconds from the first start time that he hears
    if (!mission || mission->Identifier() != missionId || mission != LevelsConfigHelper::LoadedMission())
        return false;
    // Once all drive, a late or repeated start time must not count.
    if (Moment::hasGameStarted) return false;
    // The first start time that fits sets the limit, and later ones don't move it. Heard at 100 on
    // the room's clock, it allows starts up to 110, so a message at 105 that names 112 is refused.
    if (!latestStart) latestStart = Networking::timestamp() + longestWait;
    return time <= *latestStart;
}

// The wait isn't stopped when the game starts, so it has to look whether that has happened before
// it abandons anything.
Routine JointRun::GiveUpWaiting() {
    constexpr float patience = 60; // seconds, in which the others load
    co_await RealSeconds(patience);
    if (Moment::isJointMission && !Moment::hasGameStarted) GameplayCommands::AbandonMission();
}

void JointRun::GiveStartTimes() {
    if (!Networking::isMasterClient()) return;
    for (const std::string& id : SlotTable::MissionsOfRoom()) {
        // The id is added to timedMissions in HearStartTime and not here, so a mission counts as
        // timed when the message is heard.
        if (timedMissions.contains(id) || !HaveAllLoaded(Manager::GetPlayersForMission(id))) continue;
        Networking::SendMessage(
            Networking::NetworkTargets::All, Multiplayer::MultiplayerMessageType::MissionStartSetCounter,
            Manager::GetPlayerIdsForMission(id).ToValue(), MultiplayerModule::GetMissionStartFromNow(), id);
    }
}

// Its sender has ended his own run already, and left the table.
void JointRun::HearDecidingHit(const std::string& missionId) {
    RoomPlayer sender = Networking::GetPlayer(Networking::Sender());
    if (!mission || mission->Identifier() != missionId) return;
    if (!sender || std::ranges::count(starters, sender) == 0) return;
    if (auto chase = MissionFacts::Chase(*mission)) chase->Complete();
}

// The others read his time when they hear of his result, so that comes last.
void JointRun::End() {
    // Taken out first, so that a second call, from whichever event, returns at once.
    Ref<LotmarkMission> ended = std::exchange(mission, nullptr);
    if (!ended) return;
    Log::InfoFormat("# Mission '{0}' ended!", ended->Identifier());
    ending.clear();
    waiting.Stop();

    // He leaves the table before his result goes out. The others take a failed result from
    // somebody without a mission as giving up.
    Manager::UnregisterPlayer(Networking::myPlayer(), "", true);
    if (ended == LevelsConfigHelper::LoadedMission())
        Multiplayer::ViewGroups::SetViewHash(Multiplayer::ViewGroups::LobbyHash);
    TellOfMyself(Manager::MissionStartedProperty, false);
    TellOfMyself(Manager::MissionLoadedProperty, false);
    // Without a completed run there is no time to tell, and the property stays as it was.
    if (ended->IsCompleted())
        TellOfMyself(Manager::MissionFinishTimeProperty, SharedProperties::ElapsedTime()->Value());
    TellOfMyself(Manager::MissionCompletedProperty, ended->IsCompleted());
}

} // namespace Lotmark
