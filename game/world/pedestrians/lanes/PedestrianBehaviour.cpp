/*
 * Walks one person along a lane of points: each frame he turns smoothly, looks ahead for obstacles
 * and steps towards NextPoint. Init puts him on a spawn point and picks his first aim. After that
 * Walk asks GetNextPoint for another whenever he has none. At a lane's end MayCross has to agree
 * before he changes lane, and LastCrossing remembers where he is entered until LeaveCrossing. A
 * hit by the player sets Crashed, after which OnFrame only keeps track of whether he is seen.
 */
#include "game/world/pedestrians/lanes/PedestrianBehaviour.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Queries.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Renderer.h"
#include "game/common/properties/SharedProperties.h"
#include "game/world/pedestrians/agents/Ragdoll.h"
#include "game/world/pedestrians/lanes/PedestrianManager.h"
#include "game/world/roads/TrafficCrossing.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(PedestrianBehaviour) {
    c.Base<BaseTrafficBehaviour>();
    c.FIELD(maxMoveSpeed).FIELD(detectionLayers).FIELD(otherCrashLayer).FIELD(playerCrashLayer);
}

void PedestrianBehaviour::OnCreated() {
    elapsedTime = Lotmark::SharedProperties::ElapsedTime();
    animator = GetBelow<Animator>(true);
    hips = Object().FindBelow("Hips");
    if (hips) hipsPlace = hips->Transform().LocalPosition();
    renderers = Object().GetAllBelow<Renderer>(true);
    SetRaycastInterval(10);
}

Handle<RigidBody> PedestrianBehaviour::PedestrianRigidbody() const {
    return Get<RigidBody>();
}

// OnFrame moves InvisibleStartTime on while he is seen, so if that last happened at 40, this holds
// once the clock has passed 43.
bool PedestrianBehaviour::IsLongUnseen() const {
    return !Visible && elapsedTime->Value() - InvisibleStartTime > 3;
}

void PedestrianBehaviour::Init(bool triggered) {
    BaseTrafficBehaviour::Init(triggered);
    Init(*routeWrapper->StartingSpawnPoint);
}

void PedestrianBehaviour::Init(const SpawnPoint& spawnPoint) {
    CurrentPoint = spawnPoint.data;
    CurrentGroup = TrafficLineGroup::FindGroup(manager->Config()->trafficPointType, CurrentPoint->groupId);
    routeWrapper->SetCurrentGroup(CurrentGroup);
    Transform().SetPose(CurrentPoint->Position(), Quaternion::Euler(CurrentPoint->cachedGlobalRotation));
    targetForward = Transform().Forward();
    NextPoint = nullptr;
    DetectedObstacle = nullptr;
    Visible = Crashed = false;
    InvisibleStartTime = elapsedTime->Value();
    Velocity = sinceGroundCheck = 0;
    Initialized = true;
    // Needs the pose, CurrentPoint and CurrentGroup set above. It may change targetForward, so
    // Forward is copied only afterwards and he starts out already facing his way.
    GetNextPoint();
    Forward = targetForward;
    turning = {};
    Transform().SetRotation(Quaternion::LookRotation(Forward));
    SetRagdoll();
}

void PedestrianBehaviour::DisableBehaviour() {
    LeaveCrossing();
    BaseTrafficBehaviour::DisableBehaviour();
}

// LastCrossing stays set here, unlike in LeaveCrossing. If it holds a crossing when the rewind
// ends, InitAfterTimeRewind enters him there again.
void PedestrianBehaviour::OnStartTimeRewind() {
    routeWrapper->SetCurrentGroup(nullptr);
    if (LastCrossing) LastCrossing->RemovePedestrianFromCrossing(*this);
}

void PedestrianBehaviour::InitAfterTimeRewind() {
    Forward = targetForward = Transform().Forward();
    if (NextPoint) AimAt(NextPoint);
    routeWrapper->SetCurrentGroup(CurrentGroup);
    SetRagdoll();
    // Once he is on a crossing, CurrentGroup is already the lane beyond it, hence the outgoing
    // side. MayCross runs before that change and takes the incoming side of the lane he leaves.
    if (LastCrossing && CurrentGroup)
        LastCrossing->AddPedestrianToCrossing(*this, RightOf(CurrentGroup->outgoingSide));
}

void PedestrianBehaviour::SetRagdoll() {
    Lotmark::SetRagdoll(Object(), hips, Crashed);
    if (Crashed || !hips) return;
    // Clips turn the bones, but do not put them back where a fall has left them.
    hips->Transform().SetLocalPosition(hipsPlace);
    for (const Handle<RigidBody>& bone : hips->GetAllBelow<RigidBody>(true))
        bone->Transform().SetLocalRotation({});
}

void PedestrianBehaviour::OnFrame() {
    // Comes before the return for Crashed, so that one who has fallen also ages in IsLongUnseen
    // and the manager can take him away.
    Visible = std::ranges::any_of(renderers,
                                  [](const Handle<Renderer>& renderer) { return renderer->IsVisible(); });
    if (Visible) InvisibleStartTime = elapsedTime->Value();
    if (!Initialized || Crashed || manager->GameStateRecorderIsRewinding()) return;
    Forward = SmoothDamp(Forward, targetForward, turning, 0.2f, FrameTime());
    // Smoothing between opposite directions can pass through zero, which gives no direction to
    // look in.
    if (Forward.LengthSquared() > 0) Transform().SetRotation(Quaternion::LookRotation(Forward));
    DetectObstacle();
    Velocity = NextPoint && !DetectedObstacle ? 1 : 0;
    animator->Set(ParameterId::Of("Move"), Velocity > 0);
    PlayIdleVariations();
    KeepOnGround();
    Walk();
}

void PedestrianBehaviour::DetectObstacle() {
    constexpr float radius = 1.5f, reach = 5, personalSpace = 0.8f; // metres
    framesCount = (framesCount + 1) % framesPerRaycast;
    if (framesCount == 0) return;
    Handle<SceneObject> lastObstacle = std::exchange(DetectedObstacle, nullptr);
    DetectedPedestrian = nullptr;
    RayHit hit;
    if (!SphereCast(Position(), radius, Forward, reach, {detectionLayers, true, &Object()}, hit)) return;
    Handle<SceneObject> ahead = &hit.collider->Object();
    DetectedPedestrian = ahead->GetAbove<PedestrianBehaviour>();
    if (DetectedPedestrian) {
        // Two who face each other would wait for ever.
        if (!DetectedPedestrian->Crashed && Dot(DetectedPedestrian->Forward, Forward) < 0.5f) return;
        // Somebody walking the same way stops him only from closer than 0.8 m. Once he has stopped
        // for that person he goes on waiting at any distance within reach, so he does not start
        // and stop at the limit.
        if (ahead != lastObstacle && hit.distance >= personalSpace) return;
    }
    DetectedObstacle = ahead;
}

// Once a second, a ray from 1 m above him reaches 2 m below him. Ground within that span sets his
// height; without a hit he keeps the one he has.
void PedestrianBehaviour::KeepOnGround() {
    static const LayerMask ground = LayerMask::Of({"Chanks"});
    sinceGroundCheck += FrameTime();
    if (sinceGroundCheck <= 1) return;
    sinceGroundCheck = 0;
    RayHit hit;
    if (Raycast(Position() + Vector3::Up(), {0, -1, 0}, 3, {ground}, hit)) Transform().SetPosition(hit.point);
}

// A point counts as reached within 1 m, measured flat. Without a NextPoint he falls through to
// GetNextPoint, so one who waits at a lane's end asks again every frame.
void PedestrianBehaviour::Walk() {
    if (Velocity > 0) Transform().Move(Forward * (FrameTime() * maxMoveSpeed));
    if (NextPoint) {
        AimAt(NextPoint);
        if ((NextPoint->Position() - Position()).WithY(0).LengthSquared() >= 1) return;
        CurrentPoint = std::exchange(NextPoint, nullptr);
    }
    GetNextPoint();
}

// Reaching a point ends any crossing: he is entered at the lane's end and released at the first
// point of the next lane. A pointId serves as index into the lane's points, so with four points, 2
// leads to 3, and 3 leads to another lane.
void PedestrianBehaviour::GetNextPoint() {
    LeaveCrossing();
    if (!CurrentGroup) return;
    if (CurrentPoint->pointId + 1 < std::ssize(CurrentGroup->points))
        return AimAt(CurrentGroup->points[CurrentPoint->pointId + 1]);

    const TrafficLineGroup::Connections& ways = CurrentGroup->NextGroups();
    if (ways.empty()) {
        if (IsLongUnseen() && !BaseTrafficManager::IsInServerRoom()) manager->DisableEntity(*this);
        return;
    }
    // Drawn anew on each try, so one who waits may change his mind. The draw does not affect
    // MayCross, which looks only at the lane he is leaving.
    NextGroup = Random::Shared().Range(0, int(ways.size()));
    if (!MayCross()) return;
    CurrentGroup = ways[std::exchange(NextGroup, -1)]->group;
    routeWrapper->SetCurrentGroup(CurrentGroup);
    AimAt(CurrentGroup->points.front());
}

// With a yes, the crossroad holds back the cars that would turn across him.
bool PedestrianBehaviour::MayCross() {
    // A yes also enters him at the crossing, so ask only when he will go at once. Both refusals
    // come before that and leave nothing to undo.
    Handle<TrafficCrossing> crossing = CurrentGroup->crossing;
    if (!crossing) return true;
    CrossroadSide side = CurrentGroup->incomingSide;
    if (!crossing->allwaysGreen && crossing->GetLightState(side) != LightState::Green) return false;
    if (!crossing->IsCrossroadFreeForPedestrian(RightOf(side))) return false;
    crossing->AddPedestrianToCrossing(*this, RightOf(side));
    LastCrossing = crossing;
    return true;
}

void PedestrianBehaviour::LeaveCrossing() {
    if (LastCrossing) std::exchange(LastCrossing, nullptr)->RemovePedestrianFromCrossing(*this);
}

void PedestrianBehaviour::AimAt(Ref<TrafficPointData> point) {
    NextPoint = std::move(point);
    Vector3 way = (NextPoint->Position() - Position()).WithY(0);
    // If he stands exactly on the point, he keeps his old direction.
    if (way.LengthSquared() > 0) targetForward = way.Normalized();
}

void PedestrianBehaviour::PlayIdleVariations() {
    if (animator->State().id != StateId::Of("Base.Idle")) return;
    // One frame in a thousand, which at 60 frames a second is about once in 17 seconds.
    auto isDue = [] { return Random::Shared().Range(0, 1000) == 0; };
    if (DetectedPedestrian && DetectedPedestrian->Crashed)
        return animator->SetTrigger(ParameterId::Of("Fear"));
    if (isDue()) return animator->SetTrigger(ParameterId::Of("Phone"));
    if (isDue()) animator->SetTrigger(ParameterId::Of("LookAway"));
}

void PedestrianBehaviour::OnTriggerEnter(Handle<Collider> other) {
    if (!Initialized || Crashed || !other) return;
    int layer = other->Object().Layer();
    if (otherCrashLayer.Contains(layer)) return manager->DisableEntity(*this);
    if (!playerCrashLayer.Contains(layer)) return;
    // Has to be set before SetRagdoll, which reads it. He must leave the crossing here, since he
    // will not walk on to the point that would release him.
    Crashed = true;
    Velocity = 0;
    LeaveCrossing();
    SetRagdoll();
}

} // namespace TrafficSystem
