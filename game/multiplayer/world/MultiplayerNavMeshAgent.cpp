/*
 * Walks one shared person on each player's machine: the master runs the ordinary logic and sends
 * its results, and a copy obeys them. Spawn, Wait and DestinationReached ask isMasterClient() at
 * each call, since the role can change while he walks. A copy that stands and needs word from the
 * master starts despawnRoutine, and the next order with a target cancels it. timeToMove is on the
 * network clock but ignoresKerbsUntil on the local game clock, so the two must not be compared.
 */
#include "game/multiplayer/world/MultiplayerNavMeshAgent.h"

#include "engine/navigation/NavigationAgent.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/world/pedestrians/NavMeshManager.h"
#include "game/world/pedestrians/NavMeshPointsContainer.h"
#include "game/world/pedestrians/agents/PersonLook.h"

namespace NavMeshPedestrians {

using namespace engine;
using Lotmark::Multiplayer::MultiplayerMessageType;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerNavMeshAgent) {
    c.Base<Lotmark::RagdollNavMeshAgent>();
}

namespace {

constexpr float patience = 2;          // seconds beyond his wait for which a copy hopes for a message
constexpr float driftInView = 1;       // metres from which a copy is put right
constexpr double triggersSettle = 0.2; // seconds after he was put somewhere
constexpr double lateAtKerb = 3;       // seconds
constexpr float longestRed = 30;       // seconds

} // namespace

void MultiplayerNavMeshAgent::OnCreated() {
    RagdollNavMeshAgent::OnCreated();
    view = Get<Networking::NetworkingView>();
}

void MultiplayerNavMeshAgent::OnStarted() {
    if (!manager) Object().SetActive(false);
}

void MultiplayerNavMeshAgent::OnDestroyed() {
    if (!manager) return;
    manager->Pool.Remove(*this);
    // Handles that have died are swept out along with his own.
    std::erase_if(manager->activeAgents,
                  [this](const Handle<INavMeshAgent>& listed) { return !listed || listed.Get() == this; });
}

int MultiplayerNavMeshAgent::ID() const {
    return view->viewID();
}

AgentSyncData MultiplayerNavMeshAgent::SyncData() const {
    // The values fill the struct by position, so their order has to follow its fields.
    return {ID(), IsAgentActive(), StartPointID(), TargetID(), isWaiting, timeToMove, Position(), Rotation()};
}

void MultiplayerNavMeshAgent::Initialize(Handle<Lotmark::NavMeshManager> owner, std::string kind) {
    // The view's id is the same for the whole room, so everybody sees the same look without a
    // message for it.
    if (auto look = Get<Lotmark::PersonLook>()) look->Choose(ID());
    RagdollNavMeshAgent::Initialize(owner, std::move(kind));
}

void MultiplayerNavMeshAgent::LoadConfiguration() {
    RagdollNavMeshAgent::LoadConfiguration();
    waitTime = manager->config->idleTime;
    // Neighbouring ids start at different counts: with an interval of 5, ids 11 and 12 start at 1
    // and 2. The max keeps an interval of 0 from dividing by zero.
    updateCounter = ID() % std::max(updateInterval, 1);
}

// What is seen of him.

void MultiplayerNavMeshAgent::SetInLevel(bool isIn) {
    isInLevel = isIn;
    ShowSkins();
}

void MultiplayerNavMeshAgent::OnTriggerEnter(Handle<Collider> other) {
    if (IsShown()) RagdollNavMeshAgent::OnTriggerEnter(other);
}

// For the others he walks on, and so he does here, unseen.
void MultiplayerNavMeshAgent::Vanish() {
    wasHit = true;
    ShowSkins();
}

void MultiplayerNavMeshAgent::Reappear() {
    // The skins are gone through only if he had really vanished, as this runs with every message
    // about him.
    if (std::exchange(wasHit, false)) ShowSkins();
}

void MultiplayerNavMeshAgent::ShowSkins() {
    for (const Handle<SkinnedMeshRenderer>& skin : Object().GetAllBelow<SkinnedMeshRenderer>(true))
        skin->SetEnabled(IsShown());
    for (const Handle<BlobShadow>& shadow : Object().GetAllBelow<BlobShadow>(true))
        shadow->SetEnabled(IsShown());
}

// Walking and waiting.

void MultiplayerNavMeshAgent::Spawn(Point point) {
    if (!Networking::isMasterClient()) return;
    RagdollNavMeshAgent::Spawn(point);
    Reappear();
    Networking::SendMessage(Networking::NetworkTargets::Others, MultiplayerMessageType::AgentSpawn,
                            AgentSyncDataSerializer::Serialize(SyncData()), float(Networking::timestamp()));
}

void MultiplayerNavMeshAgent::OnTargetChanged(int agentId, Point target, float delay) {
    RagdollNavMeshAgent::OnTargetChanged(agentId, target, delay);
    if (!Networking::isMasterClient()) return;
    if (!targetPoint)
        return Log::ErrorFormat("<color=lime> target is null! pedestrian id {0} </color>", ID());
    // Has to be set before SyncData() below, which copies it into the record.
    timeToMove = Networking::timestamp() + delay;
    Reappear();
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            MultiplayerMessageType::AgentTargetChanged,
                            AgentSyncDataSerializer::Serialize(SyncData()));
}

void MultiplayerNavMeshAgent::Move() {
    RagdollNavMeshAgent::Move();
    isWaiting = false;
    if (targetPoint) despawnRoutine.Stop();
}

// A copy that was put into the middle of a zebra has not just come to its kerb.
void MultiplayerNavMeshAgent::Stop() {
    if (GameTime() >= ignoresKerbsUntil) Halt();
}

void MultiplayerNavMeshAgent::Halt() {
    // Calls the base directly, past the settling time that Stop observes, for halts that have to
    // take effect.
    RagdollNavMeshAgent::Stop();
    isWaiting = true;
}

// For the master this decides the wait and tells its end. A copy only bridges the time until that
// word comes, and does nothing if it has come already: with timeToMove at 100, a kerb reached at
// 102 is ignored, since 102 < 103, while at 104 he halts and the countdown begins.
void MultiplayerNavMeshAgent::Wait(float seconds) {
    const double now = Networking::timestamp();
    if (Networking::isMasterClient()) {
        timeToMove = now + seconds;
        RagdollNavMeshAgent::Wait(seconds);
        Reappear();
        return Networking::SendMessage(Networking::NetworkTargets::Others, true,
                                       MultiplayerMessageType::AgentWaitToTime, ID(), float(timeToMove));
    }
    // The master's word may have come first, and the wait may even be over.
    if (now < timeToMove + lateAtKerb || GameTime() < ignoresKerbsUntil) return;
    Halt();
    DespawnAfterTime();
}

void MultiplayerNavMeshAgent::DestinationReached() {
    if (Networking::isMasterClient()) return RagdollNavMeshAgent::DestinationReached();
    // Without a target he cannot walk on; Move and MoveAtTimestamp then let the countdown run, and
    // only a new target saves him.
    startPoint = std::exchange(targetPoint, nullptr);
    Halt();
    DespawnAfterTime();
}

void MultiplayerNavMeshAgent::DespawnAfterTime() {
    despawnRoutine.Stop();
    despawnRoutine = Start(DespawnRoutine());
}

Routine MultiplayerNavMeshAgent::DespawnRoutine() {
    co_await Seconds(WaitTime() + patience);
    Despawn();
}

void MultiplayerNavMeshAgent::TakeOver() {
    // Read before the routine is stopped, for it tells whether he stood waiting for a master who
    // will not answer any more. If so, he now gets a wait decided here.
    bool waitsForWord = despawnRoutine.IsRunning();
    despawnRoutine.Stop();
    if (!targetPoint)
        SetNewTarget(WaitTime(), nullptr);
    else if (waitsForWord)
        Wait(WaitTime());
}

// What the master says.

void MultiplayerNavMeshAgent::OnMessage_Spawn(const AgentSyncData& data) {
    if (data.startPointID == -1) return Log::Error("no start point! this shouldn't happen!");
    if (!KnowsPointsOf(data)) return;
    // A copy may still be walking from an earlier life, which has to end before the new one
    // begins.
    Despawn();
    SpawnCopy(data);
    WalkAs(data);
}

void MultiplayerNavMeshAgent::OnMessage_TargetChanged(const AgentSyncData& data) {
    if (!KnowsPointsOf(data) || data.targetPointID == -1) return;
    if (!IsAgentActive()) SpawnCopy(data);
    // A small error in view is left alone, for a jump would be noticed more: 0.8 m off he walks on
    // from where he is, 1.2 m off he is moved. Unseen, he is put right in either case.
    if (!IsVisible() || Distance(Position(), data.position) > driftInView) PlaceAs(data);
    startPoint = PointOf(data.startPointID);
    WalkAs(data);
}

bool MultiplayerNavMeshAgent::KnowsPointsOf(const AgentSyncData& data) const {
    // A target may be missing, a start may not. Both callers ask this before they change anything,
    // so a refused record leaves him as he was.
    return PointOf(data.startPointID) && (data.targetPointID == -1 || PointOf(data.targetPointID)) &&
           Networking::IsBelievablePose(data.position, data.rotation);
}

MultiplayerNavMeshAgent::Point MultiplayerNavMeshAgent::PointOf(int pointID) const {
    if (!manager->pointsContainer) return nullptr;
    const std::vector<Point>& points = manager->pointsContainer->points;
    auto found =
        std::ranges::find_if(points, [&](const Point& point) { return point && point->id == pointID; });
    return found == points.end() ? nullptr : *found;
}

void MultiplayerNavMeshAgent::SpawnCopy(const AgentSyncData& data) {
    manager->Pool.Remove(*this);
    // The base version, because the override returns at once for anybody but the master. The pose
    // follows from the record, as he may be well on his way from the start point.
    RagdollNavMeshAgent::Spawn(PointOf(data.startPointID));
    PlaceAs(data);
}

void MultiplayerNavMeshAgent::PlaceAs(const AgentSyncData& data) {
    // The navigation agent is off while the pose is set, so that it does not steer him during the
    // jump.
    agent->SetEnabled(false);
    Transform().SetPose(data.position, data.rotation);
    agent->SetEnabled(true);
    // Who was waiting at the master's may halt at once; a walking one ignores stops for 0.2 s.
    ignoresKerbsUntil = data.isWaiting ? 0 : GameTime() + triggersSettle;
}

void MultiplayerNavMeshAgent::WalkAs(const AgentSyncData& data) {
    Reappear();
    if (data.targetPointID == -1) return;
    double seconds = data.isWaiting ? data.timeToMove - Networking::timestamp() : 0;
    // Both routines belong to the order before this one, and would despawn him or send him off in
    // the middle of the new one.
    despawnRoutine.Stop();
    moveAtTimestamp.Stop();
    // If WaitTime() were 5, a wait that ended 12 s ago gives -12 < -5: he is still standing long
    // after his time, so he gets the 30 s delay. At -2 he is merely late, and at 4 he also waits
    // for the timestamp below.
    bool waitsForGreen = seconds < -WaitTime(); // the lights here will send him off
    SetNewTarget(waitsForGreen ? longestRed : float(seconds), PointOf(data.targetPointID));
    if (seconds > 0) MoveAtTimestamp(data.timeToMove);
}

void MultiplayerNavMeshAgent::MoveAtTimestamp(double timestampToMove) {
    if (!Object().IsActive()) return;
    timeToMove = timestampToMove;
    Reappear();
    // Not Stop, which would ignore the order shortly after he was put somewhere.
    Halt();
    if (targetPoint) despawnRoutine.Stop();
    moveAtTimestamp.Stop();
    moveAtTimestamp = Start(IEMoveAtTimestamp());
}

// Compares with the shared clock in each frame instead of sleeping for a fixed time, so a message
// that came late shortens the wait, and a time already past moves him without one.
Routine MultiplayerNavMeshAgent::IEMoveAtTimestamp() {
    while (timeToMove > Networking::timestamp()) co_await NextFrame();
    Move();
}

} // namespace NavMeshPedestrians
