/*
 * Leads a person from point to point until he despawns. SetTargetRoutine settles the target, waits
 * and sets him walking; the point's trigger then calls OnAgentTriggerEnter, which leads through
 * DestinationReached to the next SetNewTarget. Initialize must come before Spawn, because spawning
 * already needs the manager. Spawn enters him in the manager's list of active people, and Despawn
 * takes him out and hands him to the pool.
 */
#include "game/world/pedestrians/agents/BaseNavMeshAgent.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "framework/core/logging/Log.h"
#include "game/world/pedestrians/NavMeshManager.h"
#include "game/world/pedestrians/NavMeshPointsContainer.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(INavMeshAgent) {}

DESCRIBE(BaseNavMeshAgent) {
    c.Base<Component>().Base<INavMeshAgent>();
}

void BaseNavMeshAgent::OnCreated() {
    agent = Get<NavigationAgent>();
    animator = GetBelow<Animator>(true);
    skins = Object().GetAllBelow<SkinnedMeshRenderer>(true);
}

int BaseNavMeshAgent::ID() const {
    if (id < 0) id = Object().Index();
    return id;
}

int BaseNavMeshAgent::StartPointID() const {
    return startPoint ? startPoint->id : -1;
}

int BaseNavMeshAgent::TargetID() const {
    return targetPoint ? targetPoint->id : -1;
}

bool BaseNavMeshAgent::IsStopped() const {
    return agent->IsStopped();
}

float BaseNavMeshAgent::Speed() const {
    return agent->Speed();
}

void BaseNavMeshAgent::SetSpeed(float speed) {
    agent->SetSpeed(speed);
}

Vector3 BaseNavMeshAgent::Position() const {
    return Transform().Position();
}

Quaternion BaseNavMeshAgent::Rotation() const {
    return Transform().Rotation();
}

// A collision switches the navigation agent off, so the flag has to keep him counted as active
// until he despawns.
bool BaseNavMeshAgent::IsAgentActive() const {
    return (agent && agent->IsEnabled()) || isActive_ish;
}

Handle<SkinnedMeshRenderer> BaseNavMeshAgent::SkinRenderer() const {
    return skins.empty() ? nullptr : skins.front();
}

bool BaseNavMeshAgent::IsVisible() const {
    return std::ranges::any_of(skins,
                               [](const Handle<SkinnedMeshRenderer>& skin) { return skin->IsVisible(); });
}

// The manager must be set before LoadConfiguration, which reads its config. He stays inactive
// until Spawn.
void BaseNavMeshAgent::Initialize(Handle<NavMeshManager> owner, std::string kind) {
    manager = owner;
    key = std::move(kind);
    LoadConfiguration();
    Object().SetActive(false);
}

void BaseNavMeshAgent::LoadConfiguration() {
    updateInterval = manager->config->agentsUpdateInterval;
    // A random start spreads people's updates over different frames. With an interval of 10, one
    // who starts at 7 has his first update on his third frame.
    updateCounter = Random::Shared().Range(0, updateInterval);
    waitTime = manager->config->waitTimeOnCrossing;
}

void BaseNavMeshAgent::Spawn(Point point) {
    if (!point) return;
    startPoint = point;
    targetPoint = cameFrom = nullptr;
    Transform().SetPosition(point->Position());
    Object().SetActive(true);
    agent->SetEnabled(true);
    if (!std::exchange(isSpawned, true)) manager->activeAgents.push_back(Handle<INavMeshAgent>(this));
    lastVisibleTime = Clock::RealTime();
    // Stop comes after the agent is enabled, because a derived class may ignore it while the agent
    // is off.
    Stop();
}

// The flag lets a second call do nothing, so he is not added to the pool twice. His object goes
// inactive last, because that ends his routines, and one of them may be the caller.
void BaseNavMeshAgent::Despawn() {
    if (!std::exchange(isSpawned, false)) return;
    agent->SetEnabled(false);
    isActive_ish = false;
    startPoint = targetPoint = nullptr;
    if (manager) {
        manager->Pool.Add(Handle<INavMeshAgent>(this));
        std::erase(manager->activeAgents, Handle<INavMeshAgent>(this));
    }
    Despawned.Raise(*this);
    Object().SetActive(false);
}

void BaseNavMeshAgent::SetCarried(bool isCarried) {
    targeting.Stop();
    // Without a target, the triggers he is carried through have no effect.
    targetPoint = nullptr;
    agent->SetEnabled(!isCarried);
}

void BaseNavMeshAgent::OnFrame() {
    if (!isSpawned) return;
    if (++updateCounter < updateInterval) return;
    updateCounter = 0;
    bool isSeen = IsVisible();
    if (isSeen) lastVisibleTime = Clock::RealTime();
    agent->SetUnseen(!isSeen);
    AnimationUpdate();
}

void BaseNavMeshAgent::SetNewTarget(float delay, Point target) {
    if (!isSpawned) return;
    // An older routine would otherwise still set him walking after its own delay.
    targeting.Stop();
    targeting = Start(SetTargetRoutine(delay, target));
}

Routine BaseNavMeshAgent::SetTargetRoutine(float delay, Point target) {
    if (!target && !startPoint) {
        Log::Warning("<color=red> BasePedestrian target and startPoint are null </color>");
        co_return Despawn();
    }
    // The target is set before the wait, so TargetID already names the next point while he still
    // stands at the last one.
    targetPoint = target ? target : GetTarget(startPoint);
    if (!targetPoint) co_return Despawn();
    if (!agent->IsActive() || !agent->SetDestination(targetPoint->Position())) {
        // Elsewhere it is not the points' fault: a rewind may leave him where no way leads on.
        constexpr float atPoint = 3; // metres
        if (agent->IsActive() && startPoint && Distance(startPoint->Position(), Position()) < atPoint)
            manager->ReportOnce(
                Format("Invalid target, id: {0}", target ? std::to_string(target->id) : "null"));
        co_return Despawn();
    }
    OnTargetChanged(ID(), target, delay);
    co_await Seconds(std::max(delay, 0.0f));
    Move();
    // Who stands in a trigger already never enters it.
    if (targetPoint && targetPoint->Holds(*this))
        After(0, {this, [this] { OnAgentTriggerEnter(TargetID()); }});
}

// He turns back only where no other way leads on.
BaseNavMeshAgent::Point BaseNavMeshAgent::GetTarget(const Point& from) {
    Random& chance = Random::Shared();
    const std::vector<Point>& neighbours = from->cachedNeighbours;
    if (int count = int(neighbours.size()); count > 0) {
        int index = chance.Range(0, count);
        // The shift is at least 1 and less than count, so it cannot end on the same index. With 3
        // neighbours and index 1, it adds 1 or 2 and gives 2 or 0.
        if (count > 1 && neighbours[index] == cameFrom) index = (index + chance.Range(1, count)) % count;
        return neighbours[index];
    }
    manager->ReportOnce("NavMeshPoint doesn't have cached neighbour points");
    if (!manager->pointsContainer) return nullptr;
    std::vector<Point>& points = manager->pointsContainer->points;
    std::erase(points, from);
    return points.empty() ? nullptr : points[chance.Range(0, int(points.size()))];
}

// Points he merely crosses on the way have another id and are ignored. Holds is asked as well,
// because the call put off by SetTargetRoutine may come when he has already left.
void BaseNavMeshAgent::OnAgentTriggerEnter(int triggerID) {
    if (targetPoint && triggerID == targetPoint->id && targetPoint->Holds(*this)) DestinationReached();
}

// Having walked from A to B, he now has A as cameFrom and B as both start and target. With a
// waitTime of 5 and a stay of 12 he waits 12 seconds.
void BaseNavMeshAgent::DestinationReached() {
    cameFrom = std::exchange(startPoint, targetPoint);
    OnDestinationReached(std::max(waitTime, startPoint->stay));
}

void BaseNavMeshAgent::OnDestinationReached(float wait) {
    Stop();
    // At an end point he disappears only while unseen; in view of the camera he walks on to a
    // neighbour.
    Point next = targetPoint->isEndPoint && !IsVisible() ? nullptr : GetTarget(targetPoint);
    next ? SetNewTarget(wait, next) : Despawn();
}

} // namespace Lotmark
