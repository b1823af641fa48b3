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
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/UIMissionPanel.h"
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

bool HaveAllLoaded(Manager::Players players) {
    std::erase(players, nullptr);
    return !players.empty() && std::ranges::all_of(players, [](const RoomPlayer& player) {
        return PlayerProperties::GetCustomData<bool>(player, Manager::MissionLoadedProperty);
    });
}

} // namespace

// Every member sends it when his countdown ends. The later ones find nothing left to do.
void JointRun::HearStart(const std::string& missionId) {
    Log::InfoFormat("## StartMissionMessage mission '{0}'", missionId);
    if (!Manager::GetPlayerIdsForMission(missionId).Holds(Networking::Sender())) return;
    timedMissions.erase(missionId);

    RoomPlayer me = Networking::myPlayer();
    if (wanted == missionId && Manager::MissionOf(me) == missionId &&
        !PlayerProperties::GetCustomData<bool>(me, Manager::MissionStartedProperty))
        Begin(missionId);
    if (Networking::isMasterClient()) MultiplayerMissionGenerator::RemoveMission(missionId);
}

void JointRun::Begin(const std::string& missionId) {
    mission = LevelsConfigHelper::GetMission(missionId);
    if (!mission) return;
    starters = Manager::GetPlayersForMission(missionId);
    latestStart.reset();

    if (auto panel = Core::UI()->GetWindow<UIMissionPanel>()) panel->HideOnStart();
    GameplayState::LoadLevel(missionId);
    Multiplayer::ViewGroups::SetViewHash(Multiplayer::ViewGroups::HashOf(missionId));
    TellOfMyself(Manager::MissionFinishTimeProperty, {});
    TellOfMyself(Manager::MissionStartedProperty, true);

    ending.clear();
    for (auto* end : {&mission->Completed, &mission->Failed})
        ending.push_back(end->Add([this](Nembrio::Missions::IMission&) { End(); }));
}

void JointRun::OnLevelLoaded() {
    if (!mission) return;
    if (mission != LevelsConfigHelper::LoadedMission()) return End();

    waiting = Core::TarselHost()->StartRoutine(GiveUpWaiting());
    // He has lost the room while the level loaded, so no start time will come.
    if (Manager::MissionOf(Networking::myPlayer()).empty()) Post([] { GameplayCommands::AbandonMission(); });
}

// A master who says nothing, or puts the start off for ever, would hold his car for good.
bool JointRun::MayBeTimed(const std::string& missionId, double time) {
    constexpr double longestWait = 10; // seconds from the first start time that he hears
    if (!mission || mission->Identifier() != missionId || mission != LevelsConfigHelper::LoadedMission())
        return false;
    if (Moment::hasGameStarted) return false;
    if (!latestStart) latestStart = Networking::timestamp() + longestWait;
    if (!(time <= *latestStart)) return false;
    waiting.Stop();
    return true;
}

Routine JointRun::GiveUpWaiting() {
    constexpr float patience = 60; // seconds, in which the others load
    co_await RealSeconds(patience);
    if (Moment::isJointMission && !Moment::hasGameStarted) GameplayCommands::AbandonMission();
}

void JointRun::GiveStartTimes() {
    if (!Networking::isMasterClient()) return;
    for (const std::string& id : SlotTable::MissionsOfRoom()) {
        if (timedMissions.contains(id) || !HaveAllLoaded(Manager::GetPlayersForMission(id))) continue;
        const auto actors = Manager::GetPlayerIdsForMission(id).actors;
        Networking::SendMessage(Networking::NetworkTargets::All,
                                Multiplayer::MultiplayerMessageType::MissionStartSetCounter,
                                Networking::Value::Ints(actors.begin(), actors.end()),
                                MultiplayerModule::GetMissionStartFromNow(), id);
    }
}

void JointRun::HearStartTime(const std::string& missionId) {
    timedMissions.insert(missionId);
    if (mission && mission->Identifier() == missionId) starters = Manager::GetPlayersForMission(missionId);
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
    Ref<LotmarkMission> ended = std::exchange(mission, nullptr);
    if (!ended) return;
    Log::InfoFormat("# Mission '{0}' ended!", ended->Identifier());
    ending.clear();
    waiting.Stop();

    Manager::UnregisterPlayer(Networking::myPlayer(), "", true);
    if (ended == LevelsConfigHelper::LoadedMission())
        Multiplayer::ViewGroups::SetViewHash(Multiplayer::ViewGroups::LobbyHash);
    TellOfMyself(Manager::MissionStartedProperty, false);
    TellOfMyself(Manager::MissionLoadedProperty, false);
    if (ended->IsCompleted())
        TellOfMyself(Manager::MissionFinishTimeProperty, SharedProperties::ElapsedTime()->Value());
    TellOfMyself(Manager::MissionCompletedProperty, ended->IsCompleted());
}

} // namespace Lotmark
