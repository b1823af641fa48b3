/*
 * Keeps the same people with all players of a room. The master fills the pool with networked
 * objects, spawns from it and answers requests; the others adopt the objects as they appear, and
 * ask until one full list has come. initialSyncReceived divides this for a copy's side: before it
 * only the full list is taken, after it only single decisions. When the master changes, the new
 * one keeps the people he finds and takes over the active ones. Whether they are shown is each
 * player's own matter and is not sent.
 */
#include "game/multiplayer/world/MultiplayerNavMeshManager.h"

#include "engine/physics/PhysicsSettings.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/multiplayer/world/MultiplayerNavMeshAgent.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"
#include "game/world/pedestrians/NavMeshPointsContainer.h"
#include "game/world/roads/TrafficUtils.h"

namespace NavMeshPedestrians {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::Multiplayer::MultiplayerMessageType;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerNavMeshManager) {
    c.Base<Lotmark::NavMeshManager>();
}

namespace {

constexpr float requestInterval = 3; // seconds

MultiplayerNavMeshManager::Agent AgentOf(const Handle<Networking::INetworkingView>& listed) {
    auto view = As<Networking::NetworkingView>(listed);
    // None for a view of another kind, one that is not in the room, or one that carries no such
    // person.
    return view && view->IsInRoom() ? view->Get<MultiplayerNavMeshAgent>() : nullptr;
}

} // namespace

void MultiplayerNavMeshManager::Initialize() {
    using Self = MultiplayerNavMeshManager;
    agentsParent = scenes.Active()->Create("MultiplayerPedestrians");
    agentsParent->KeepForGood();
    // Set before the base is initialized, so that whatever the pool makes from then on is a
    // networked object. If making it fails, the pool gets the empty handle.
    Pool.customInstantiate = [](const std::string& path, Handle<SceneObject> parent) {
        Handle<SceneObject> made = Networking::NetworkInstantiate(path, {}, Quaternion::Identity(), true);
        if (made) made->SetParent(parent);
        return made;
    };
    NavMeshManager::Initialize();
    if (!config->agentsEnabled) return;
    // Set only when agents are enabled, which lets Deinitialize tell whether there is anything to
    // undo.
    instance = this;
    subscriptions.push_back(Networking::onMessageReceived.Add({this, &Self::OnMessageReceived}));
    subscriptions.push_back(Networking::ObjectInstantiatedEvent.Add({this, &Self::OnObjectInstantiated}));
    subscriptions.push_back(
        Networking::masterClientChanged.Add({this, [this](const auto&) { OnMasterChanged(); }}));
    subscriptions.push_back(GameplayEvents::Left.Add({this, [this] { SetShown(false); }}));
    Lotmark::LocalNavMeshManager::SetRoomHasPeople(true);
    GameplayState_LevelLoaded();
    // A master has set the flag in CreateAgentsPool and has nobody to ask.
    if (!initialSyncReceived) Start(WaitForAgentsInstantiate());
}

void MultiplayerNavMeshManager::Deinitialize() {
    subscriptions.clear();
    NavMeshManager::Deinitialize();
    if (!std::exchange(instance, nullptr)) return;
    // SetShown has changed which layers collide, and that outlasts this manager unless it is put
    // back here.
    SetShown(true);
    Lotmark::LocalNavMeshManager::SetRoomHasPeople(false);
}

// The pool.

std::vector<MultiplayerNavMeshManager::Agent> MultiplayerNavMeshManager::AgentsOfRoom() {
    // A list of their own, so callers can act on the people without walking through the room's
    // views meanwhile.
    std::vector<Agent> agents;
    for (const auto& [id, view] : Networking::viewsList()) {
        if (Agent agent = AgentOf(view)) agents.push_back(agent);
    }
    return agents;
}

MultiplayerNavMeshManager::Agent MultiplayerNavMeshManager::GetAgent(int id) const {
    auto found = Networking::viewsList().find(id);
    Agent agent = found == Networking::viewsList().end() ? nullptr : AgentOf(found->second);
    // A person not adopted yet counts as none, so no message reaches him before he has been
    // initialized.
    return agent && agent->manager.Get() == this ? agent : nullptr;
}

// Who becomes master before he has the room's objects has ended them, and makes new ones.
void MultiplayerNavMeshManager::CreateAgentsPool() {
    const std::vector<Agent> present = AgentsOfRoom();
    for (const Agent& agent : present) Adopt(*agent);
    if (!Networking::isMasterClient()) return;
    // His own state is the valid one from now on, so a request still repeating in
    // WaitForAgentsInstantiate ends.
    initialSyncReceived = true;
    if (present.empty()) {
        NavMeshManager::CreateAgentsPool();
        Networking::SetRoomProperty(config->AgentCountPropertyKey, config->agentsPoolCount);
    } else {
        // The limit goes on as the room knows it, not as this player's config has it. If the
        // property is missing, the people found are the limit: 40 present give 40.
        maxActiveAgents = Networking::GetRoomProperty(config->AgentCountPropertyKey).Or(int(present.size()));
    }
}

void MultiplayerNavMeshManager::Adopt(MultiplayerNavMeshAgent& agent) {
    // The same person can come by CreateAgentsPool and by OnObjectInstantiated; a second adoption
    // would put him into the pool twice.
    if (agent.manager.Get() == this) return;
    agent.Object().SetParent(agentsParent);
    agent.Initialize(this, agent.Key());
    // He may arrive while the people are hidden, and SetShown has then already run without him.
    agent.SetInLevel(isShown);
    Pool.Add(Handle<Lotmark::INavMeshAgent>(&agent));
}

void MultiplayerNavMeshManager::OnObjectInstantiated(Handle<Networking::INetworkingView> view) {
    if (Agent agent = AgentOf(view); agent && !Networking::isMasterClient()) Adopt(*agent);
}

void MultiplayerNavMeshManager::OnMasterChanged() {
    Log::Info("<color=lime>OnMasterChanged </color>");
    if (!Networking::isMasterClient()) return StopSpawning();
    // Comes before TakeOver, which needs people who have their manager and configuration.
    CreateAgentsPool();
    for (const Agent& agent : AgentsOfRoom()) {
        if (agent->IsAgentActive()) agent->TakeOver();
    }
    // Run again because the base part is skipped for anybody who is not master, as this player was
    // until now.
    GameplayState_LevelLoaded();
}

void MultiplayerNavMeshManager::GetSpawnPoints(Points& candidates) {
    candidates.clear();
    if (!pointsContainer) return;
    std::ranges::copy_if(
        pointsContainer->points, std::back_inserter(candidates),
        [](const Handle<Lotmark::NavMeshPoint>& point) { return point && point->isSpawnPoint; });
    // The points come in the same order each time; shuffled, whoever takes them from the front
    // does not begin at the same places.
    TrafficSystem::TrafficUtils::ShuffleList(candidates);
}

// Levels.

void MultiplayerNavMeshManager::GameplayState_LevelLoaded() {
    const auto& level = Lotmark::LevelsConfigHelper::LoadedMission();
    Log::InfoFormat("<color=yellow>GameplayState_LevelLoaded {0} </color>", level ? level->Identifier() : "");
    // Spawning is the master's work, but visibility has to be worked out by each player.
    if (Networking::isMasterClient()) NavMeshManager::GameplayState_LevelLoaded();
    CheckVisibility();
}

void MultiplayerNavMeshManager::CheckVisibility() {
    SetShown(Lotmark::Moment::isGameplay && Lotmark::Moment::isOpenWorld);
}

void MultiplayerNavMeshManager::SetShown(bool shown) {
    isShown = shown;
    for (const Agent& agent : AgentsOfRoom()) agent->SetInLevel(shown);
    int players = Layers::Find(config->playerLayer), people = Layers::Find(config->agentLayer);
    // Hidden people are also taken out of the way of players' cars. This works on whole layers,
    // and is left out if either layer is unknown.
    if (players >= 0 && people >= 0) IgnoreLayers(players, people, !shown);
}

// Messages.

Routine MultiplayerNavMeshManager::WaitForAgentsInstantiate() {
    // The count is only logged. The wait after it matters: the list is taken once, and a record
    // whose person is not here yet would be lost.
    if (Value count = Networking::GetRoomProperty(config->AgentCountPropertyKey); count.As<int>())
        Log::InfoFormat("<color=magenta> WaitForPedestriansInstantiate, pedestrian count: {0} </color>",
                        count.Or(0));
    while (Networking::syncInProgress()) co_await NextFrame();
    // Asked again every 3 s, since a request or its answer may find nobody ready; it ends with the
    // first good list, on becoming master, or with the connection.
    while (!initialSyncReceived && Networking::connection()) {
        Networking::SendMessage(Networking::NetworkTargets::Others, MultiplayerMessageType::AgentSyncRequest);
        co_await Seconds(requestInterval);
    }
}

void MultiplayerNavMeshManager::OnMessageReceived(int id, const Value& first, const Value& second,
                                                  const Value&) {
    using Type = MultiplayerMessageType;
    const Bytes* bytes = first.As<Bytes>();
    if (Networking::isMasterClient()) {
        if (id == int(Type::AgentSyncRequest)) SendMessage_InitialSync();
    } else if (!initialSyncReceived) {
        // The answer to another player may come before the people have.
        if (id == int(Type::AgentInitialSync) && bytes && !Networking::syncInProgress())
            OnMessage_InitialSync(*bytes);
    } else if (id == int(Type::AgentWaitToTime)) {
        // A missing or wrong value becomes NAN and is dropped, as a wait without a finite end
        // could hold him for good.
        float time = second.Or(NAN);
        if (Agent agent = GetAgent(first.Or(-1)); agent && std::isfinite(time)) agent->MoveAtTimestamp(time);
    } else if (bytes && (id == int(Type::AgentSpawn) || id == int(Type::AgentTargetChanged))) {
        std::optional<AgentSyncData> data =
            AgentSyncDataSerializer::Deserialize(*bytes, Networking::timestamp());
        if (Agent agent = data ? GetAgent(data->viewID) : nullptr)
            id == int(Type::AgentSpawn) ? agent->OnMessage_Spawn(*data)
                                        : agent->OnMessage_TargetChanged(*data);
    }
}

void MultiplayerNavMeshManager::SendMessage_InitialSync() {
    std::vector<AgentSyncData> records;
    // Inactive people are in the list too; the receiver skips them. It goes to all others, but
    // whoever has had his list ignores it.
    for (const Agent& agent : AgentsOfRoom()) records.push_back(agent->SyncData());
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            MultiplayerMessageType::AgentInitialSync,
                            AgentSyncDataSerializer::SerializeList(records), float(Networking::timestamp()));
}

void MultiplayerNavMeshManager::OnMessage_InitialSync(ByteView bytes) {
    auto records = AgentSyncDataSerializer::DeserializeList(bytes, Networking::timestamp());
    // The flag is still false here, so after an unreadable list the requests go on.
    if (!records) return;
    Log::Info("<color=lime>PedestrianMessage InitialSync start</color>");
    initialSyncReceived = true;
    for (const AgentSyncData& data : *records) {
        if (Agent agent = GetAgent(data.viewID); agent && data.isActive) agent->OnMessage_Spawn(data);
    }
    Log::InfoFormat("<color=lime>Agent InitialSync end, AgentCount: {0} </color>", records->size());
}

} // namespace NavMeshPedestrians
