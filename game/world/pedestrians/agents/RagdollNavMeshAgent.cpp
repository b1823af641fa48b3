/*
 * Lets the player's car hit a person on foot. With brakkarMode on, a trigger contact goes through
 * the manager's Touch to ReportHit and Vanish, and a moment later to Despawn; with it off he turns
 * transparent instead. The crashed flag holds this together: it blocks further hits and animation
 * until Return or Spawn clears it. Waiting runs as a routine of its own and is prolonged while a
 * car comes.
 */
#include "game/world/pedestrians/agents/RagdollNavMeshAgent.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Queries.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "game/common/Moment.h"
#include "game/rewind/ui/PedestrianRewindOnHit.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/vehicles/effects/PlayerTransparency.h"
#include "game/world/pedestrians/NavMeshManager.h"
#include "game/world/pedestrians/agents/Ragdoll.h"
#include "game/world/pedestrians/agents/StepAside.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;
using Nembrio::SmartProperty;

DESCRIBE(RagdollNavMeshAgent) {
    c.Base<BaseNavMeshAgent>();
    c.FIELD(ragdollRoot).FIELD(puff).FIELD(playerTag).FIELD(endGameAnimationFailTextKey);
}

Ref<SmartProperty<std::string>> RagdollNavMeshAgent::EndGameAnimationLocaleKey() {
    // Until a mission sets its own text, the one of the HUD is fetched on first use and kept.
    if (!localeKey) localeKey = UITimeRewindHud::EndGameAnimationLocaleKey();
    return localeKey;
}

void RagdollNavMeshAgent::SetEndGameAnimationLocaleKey(Ref<SmartProperty<std::string>> property) {
    UITimeRewindHud::OverrideDefaultEndGameAnimationLocale()->SetValue(true);
    localeKey = std::move(property);
}

void RagdollNavMeshAgent::Initialize(Handle<NavMeshManager> owner, std::string kind) {
    BaseNavMeshAgent::Initialize(owner, std::move(kind));
    // The speed at this moment becomes the measure for the walk animation, so later changes of
    // speed show in his steps.
    walkVelocity = Speed();
    if (ragdollRoot) return;
    manager->ReportOnce(
        "ragdollRoot not assigned, find first child with rigidbody and collider in ragdoll hierarchy, "
        "probably has 'hips' in its name");
}

void RagdollNavMeshAgent::Spawn(Point point) {
    // Cleared before SetUpRagdoll, which would otherwise let him fall as he appears.
    crashed = false;
    SetUpRagdoll();
    BaseNavMeshAgent::Spawn(point);
}

void RagdollNavMeshAgent::SetUpRagdoll() {
    bool canBeHit = manager->config->brakkarMode;
    crashed = crashed && canBeHit;
    SetRagdoll(Object(), ragdollRoot, crashed);
    // SetRagdoll has just switched the hips off, as for anyone who does not fall; where he cannot
    // be hit they are to stay active.
    if (!canBeHit && ragdollRoot) ragdollRoot->SetActive(true);
}

// Who goes round a car is on the road, where nothing may hold him.
void RagdollNavMeshAgent::SetStopped(bool isStopped) {
    // Only stopping is refused while he goes round something; a call to move still gets through.
    if (!agent->IsEnabled() || (isStopped && agent->IsGoingRound())) return;
    agent->SetStopped(isStopped);
    AnimationUpdate();
}

void RagdollNavMeshAgent::Wait(float seconds) {
    // A new wait replaces the one that runs, so the latest call decides when he goes.
    waiting.Stop();
    if (Object().IsActive() && !agent->IsGoingRound()) waiting = Start(WaitRoutine(seconds));
}

Routine RagdollNavMeshAgent::WaitRoutine(float seconds) {
    constexpr float lastLook = 0.5f; // seconds before he goes, so that a room hears in time that he stays
    Stop();
    // A wait of 5 seconds looks for cars after 4.5 and ends at 5. If one comes, he waits another
    // second and so looks again half a second later.
    co_await Seconds(std::max(0.0f, seconds - lastLook));
    if (IsCarComing()) {
        // Wait stops the routine it is called from, so the call is put off until this one has
        // ended.
        After(0, {this, [this] { Wait(2 * lastLook); }});
        co_return;
    }
    co_await Seconds(std::min(seconds, lastLook));
    Move();
}

bool RagdollNavMeshAgent::IsCarComing() const {
    constexpr float sight = 50, widestStreet = 16, halfCar = 3; // metres
    constexpr float timeToCross = 4;                            // seconds
    constexpr float givesWay = 3;                               // m/s; who is slower has seen him
    static const LayerMask cars = LayerMask::Of({"Vehicle", "OtherVehicle", "TrafficCar"});
    std::array<Handle<Collider>, 128> found;
    int count = OverlapSphere(Position(), sight, {cars, false}, found);
    return std::ranges::any_of(std::span(found).first(std::size_t(count)), [&](const Handle<Collider>& car) {
        if (!car->Body()) return false;
        const Vector3 velocity = car->Body()->Velocity(), way = Position() - car->Body()->Position();
        const float speed = velocity.Length();
        if (speed < givesWay) return false;
        // How far he is ahead of the car along its course; negative once it has passed him. At 10
        // m/s a car counts from 40 metres before him to 3 metres past him, if its course runs
        // within 16 metres of him. One 30 metres away at 5 m/s does not count, as its limit is 20.
        const float ahead = Dot(way, velocity) / speed;
        return ahead > -halfCar && ahead < speed * timeToCross &&
               Distance(way, velocity * (ahead / speed)) < widestStreet;
    });
}

void RagdollNavMeshAgent::AnimationUpdate() {
    constexpr float damping = 0.1f;   // seconds
    constexpr float standing = 0.02f; // below this the direction is noise
    if (!Object().IsActive() || crashed) return;
    // Updates do not come on each frame, so the damping needs the time since the last one.
    float elapsed = float(GameTime() - std::exchange(lastAnimated, GameTime()));
    // Walking straight on at walkVelocity gives a Forward of 0.5, and twice that speed gives 1.
    Vector3 velocity = Transform().DirectionToLocal(agent->Velocity()) * (0.5f / walkVelocity);
    float turnAmount = velocity.Length() > standing ? Atan2(velocity.x, velocity.z) : 0;
    animator->Set(ParameterId::Of("Forward"), velocity.z, damping, elapsed);
    animator->Set(ParameterId::Of("Turn"), turnAmount, damping, elapsed);
}

// The tag is looked for on the topmost object, so a touch by any part of the car counts.
bool RagdollNavMeshAgent::IsOfPlayer(Handle<engine::SceneObject> part) const {
    while (part && part->Parent()) part = part->Parent();
    return part && part->Tag() == playerTag;
}

void RagdollNavMeshAgent::SetTransparent(bool isTransparent, bool immediately) {
    if (auto transparency = Get<PlayerTransparency>())
        transparency->SetTransparent(isTransparent, immediately);
}

// One sees for a moment who it was. A rewind that has begun brings him back by itself.
void RagdollNavMeshAgent::Vanish() {
    constexpr double farewell = 1; // seconds
    if (Moment::isRewinding) return;
    // Set at once, so that another collider of the same car does not report him again during the
    // farewell.
    crashed = true;
    waiting.Stop();
    agent->SetEnabled(false);
    animator->SetEnabled(false);
    SetTransparent(true, true);
    if (puff) puff->Emit(12);
    leaving = engine::After(farewell, {this, &RagdollNavMeshAgent::Despawn});
}

// The timer is stopped in any case, but animator and transparency are restored only after a hit.
void RagdollNavMeshAgent::Return() {
    leaving.Stop();
    if (!std::exchange(crashed, false)) return;
    animator->SetEnabled(true);
    SetTransparent(false, true);
}

void RagdollNavMeshAgent::Despawn() {
    // He must go back to the pool whole, because the next Spawn does not switch his animator on
    // again.
    Return();
    BaseNavMeshAgent::Despawn();
}

void RagdollNavMeshAgent::SetCarried(bool isCarried) {
    // Otherwise the pending farewell would despawn him while he is being carried.
    if (isCarried) Return();
    BaseNavMeshAgent::SetCarried(isCarried);
}

void RagdollNavMeshAgent::OnTriggerEnter(Handle<Collider> other) {
    if (!IsActive() || !manager || crashed || !other || !IsOfPlayer(&other->Object())) return;
    if (!manager->config->brakkarMode) return SetTransparent(true);
    if (!manager->Touch(*other, Get<StepAside>())) return;
    // Reported before he vanishes, because Vanish does nothing once a rewind has begun.
    ReportHit();
    Vanish();
}

void RagdollNavMeshAgent::OnTriggerExit(Handle<Collider>) {
    if (manager && !manager->config->brakkarMode) SetTransparent(false);
}

void RagdollNavMeshAgent::ReportHit() {
    // The event is raised only when RewindForHit answers no.
    if (!PedestrianRewindOnHit::RewindForHit(endGameAnimationFailTextKey, *EndGameAnimationLocaleKey()))
        OnPlayerHit.Raise();
}

void RagdollNavMeshAgent::OnContactEnter(const Contact& contact) {
    // The flag keeps further contacts from starting a second routine; Despawn clears it.
    if (IsActive() && !isActive_ish && IsOfPlayer(contact.object)) Start(CollisionRoutine());
}

Routine RagdollNavMeshAgent::CollisionRoutine() {
    isActive_ish = true;
    agent->SetEnabled(false);
    co_await Seconds(3);
    Despawn();
}

} // namespace Lotmark
