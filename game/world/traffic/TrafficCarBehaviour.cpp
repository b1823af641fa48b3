/*
 * Runs one traffic car from its start on a lane to the end of its road. Init places it on the lane
 * and TakeOver accepts it where it stands; both clear the old state with Reset and finish with
 * SetOff, which sets Initialized and thereby lets OnPhysicsStep drive. Each step first reads the
 * pose into fields that the later parts share, then handles crashes, speed and signs, and only
 * then steering, obstacles and the end of the road. The choices made at crossroads are recorded,
 * so they can be repeated after a rewind.
 */
#include "game/world/traffic/TrafficCarBehaviour.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Random.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RoadWheel.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/SoundType.h"
#include "game/common/properties/SharedProperties.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/traffic/BaseTrafficManager.h"
#include "game/world/traffic/TrafficCarBody.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficAudio) {
    c.FIELD(audio).FIELD(volume).FIELD(pitchFactor).FIELD(IsVisible);
}

DESCRIBE(TrafficCarBehaviour) {
    c.Base<BaseTrafficBehaviour>();
    c.FIELD(maxVelocityRange).FIELD(motorTorque).FIELD(brakeTorque).FIELD(brakingCurve);
    c.FIELD(pathCorrection).FIELD(maxLookPathDistance).FIELD(maxSteeringPathDistance);
    c.FIELD(stopDistance).FIELD(timeBetweenHorn).FIELD(centerOfMassOffset);
    c.FIELD(crashLayer).FIELD(playerLayer).FIELD(wheelColliders);
    c.FIELD(backOnRoad).FIELD(timeAfterBack).FIELD(signStopTime).FIELD(minimapMarker).FIELD(engineAudio);
}

namespace {

constexpr float initialTimeToNoticeEnd = 1; // seconds
constexpr float uprightCosine = 0.6f;       // below it the car lies on its side

} // namespace

void TrafficCarBehaviour::OnCreated() {
    body = Get<RigidBody>();
    body->SetCentreOfMass(body->CentreOfMass() + centerOfMassOffset);
    carBody = GetBelow<TrafficCarBody>();
    horn = Get<AudioSource>();
    elapsedTime = Lotmark::SharedProperties::ElapsedTime();
    limitSpeedLayer = Layers::Find("Traffic");
    laneUserLayers = LayerMask::Of({"TrafficCar", "TrafficCarGhost", "People", "RoomPeople"});
    SetRaycastInterval(8);
    // Drawn here and not in Reset, so a car keeps its top speed when it is started anew.
    MaxVelocity = Random::Shared().Range(maxVelocityRange.x, maxVelocityRange.y);
    Route.reserve(16);
    decisionsOnCrossRoad.reserve(256);
    // The group follows the player's volumes and mutes.
    for (const Handle<AudioSource>& source : {horn, engineAudio.audio}) {
        if (source) source->group = Core::Audio()->GroupOf(Nembrio::Audio::SoundType::Sfx);
    }
}

void TrafficCarBehaviour::OnStarted() {
    if (horn && manager) horn->SetClip(manager->GetRandomCarHornAudio());
}

// The route wrapper must already have a current point, for PlaceOnLane and SetOff both read it.
void TrafficCarBehaviour::Init(bool triggered) {
    BaseTrafficBehaviour::Init(triggered);
    TriggeredStart = triggered;
    Reset();
    PlaceOnLane();
    SetOff();
    if (carBody) carBody->Appear();
}

void TrafficCarBehaviour::TakeOver(bool isOnCrossing) {
    TriggeredStart = false;
    Reset();
    ReadPose();
    // Reset has just emptied LastCrossing and OnCrossroad, so this has to follow it.
    if (isOnCrossing) { // whatever the lights say
        routeWrapper->LastCrossing = routeWrapper->GetCurrentGroup()->crossing;
        OnCrossroad = true;
        TrafficCrossing::Reconcile(*this);
    }
    SetOff();
}

void TrafficCarBehaviour::Reset() {
    routeWrapper->LastCrossing = nullptr;
    routeWrapper->CurrentGroupOnPath = 0;
    dir = OverrideTurnDirection;
    Braking = WaitingOnCrossroad = OnCrossroad = Sign = CarBlink = wheelBraking = false;
    steeringAngle = targetVelocity = pathPositionDelta = SignTime = strainedFor = 0;
    timeToNoticeEnd = initialTimeToNoticeEnd;
    // Lets the first horn sound as soon as the clock is past 0, without waiting out an interval.
    lastHornTime = -timeBetweenHorn;
    obstacle = passing = waitingPlayer = nullptr;
    decisionsOnCrossRoad.clear();
    LastDecisionIndex = 0;
    SetCrashed(false);
}

void TrafficCarBehaviour::SetOff() {
    // The route begins with the current point alone, and CalculateAheadPoint runs on it before
    // Initialized opens the way for the physics steps.
    Route.assign(1, routeWrapper->GetCurrentPoint());
    CalculateAheadPoint();
    Initialized = true;
    engineAudio.IsVisible = !isAudioOn || isAudioOn();
    if (minimapMarker) minimapMarker->SetActive(engineAudio.IsVisible);
}

// The level's clock stands still and runs backwards, which a room's car must not notice.
float TrafficCarBehaviour::Now() const {
    return isShared ? float(GameTime()) : elapsedTime->Value();
}

// At rest, and leaning as the road does.
void TrafficCarBehaviour::PlaceOnLane() {
    const TrafficPointData& point = *routeWrapper->GetCurrentPoint();
    Vector3 angles = point.cachedGlobalRotation;
    if (routeWrapper->HasNextPoint()) {
        Vector3 ahead = routeWrapper->GetCurrentGroup()->points[std::size_t(point.pointId) + 1]->Position() -
                        point.Position();
        // Climbing is a negative pitch: if the next point is 10 m on and 1 m higher, the angle is
        // about -5.7 degrees. At the lane's last point the stored rotation is kept.
        angles.x = -ToDegrees(std::atan2(ahead.y, ahead.WithY(0).Length()));
    }
    body->SetPosition(point.Position());
    body->SetRotation(Quaternion::Euler(angles));
    for (const Handle<RoadWheel>& wheel : wheelColliders) wheel->SetMotorTorque(0);
    body->Sleep();
    // The fields still hold the place where the car was before, so they are read again after the
    // move.
    ReadPose();
}

void TrafficCarBehaviour::InitAfterTimeRewind() {
    ReadPose();
    pathPositionDelta = 0;
    if (Braking && !Route.empty()) roadEndPos = Route.back()->Position();
    obstacle = passing = waitingPlayer = nullptr;
    // The clock may now be earlier than the crash. With a crash at 50, a rewind to 30 and
    // timeAfterBack at 5, the car would stay crashed until 55; so it recovers at 35.
    lastCrashedTime = std::min(lastCrashedTime, Now());
    // Crashed was restored as a bare flag; this brings the drag into line with it.
    SetCrashed(Crashed);
    if (Initialized) CalculateAheadPoint();
}

void TrafficCarBehaviour::LetGo() {
    Crashed = false;
    if (routeWrapper) routeWrapper->OnDisableBehaviour();
    Initialized = WaitingOnCrossroad = OnCrossroad = false;
}

// Drives nothing and only derives braking and engine sound from how the body moves.
void TrafficCarBehaviour::Mirror() {
    constexpr float smoothing = 0.25f; // seconds
    constexpr float slowing = 1.2f;    // m/s², from which it counts as braking
    ReadPose();
    // mirroredSpeed trails the real speed by about a quarter of a second, so a steady slowing of
    // 1.2 m/s² leaves a gap of 0.3 m/s, which is the threshold here. The comparison must come
    // before the value is moved on.
    wheelBraking = mirroredSpeed - currentVelocity > slowing * smoothing;
    mirroredSpeed = Lerp(mirroredSpeed, currentVelocity, FrameTime() / smoothing);
    Braking = false;
    PlayEngine();
}

// The car leaves its lane and crossroad in any case, but the base class disables it only if there
// is no manager or the manager wants that.
void TrafficCarBehaviour::DisableBehaviour() {
    LetGo();
    if (!manager || manager->DeactivateBehaviours()) BaseTrafficBehaviour::DisableBehaviour();
}

bool TrafficCarBehaviour::IsVisible() const {
    return carBody && carBody->visible;
}

void TrafficCarBehaviour::OnPhysicsStep() {
    // A car that is not set off, waits for its trigger, has no manager or is being rewound is held
    // by its brakes, with no motor force.
    if (!Initialized || (TriggeredStart && !Triggered) || !manager ||
        manager->GameStateRecorderIsRewinding()) {
        for (const Handle<RoadWheel>& wheel : wheelColliders) {
            wheel->SetMotorTorque(0);
            wheel->SetBrakeTorque(brakeTorque);
        }
        return;
    }
    ReadPose();
    Recover();
    CalculateVelocity();
    CountStrain();
    PlayEngine();
    PauseAtSign();
    // A crashed car still gets its speed, strain and engine sound worked out, but it neither
    // steers nor looks ahead.
    if (Crashed) return;
    CalculateTargetSteeringAngle();
    DetectObstacles();
    CalculateAheadPoint();
    // This stays last, since the car may be gone or started anew when it returns.
    WaitAtRoadEnd();
}

// currentVelocity is the speed in any direction and never negative, while forwardVelocity falls
// below zero when the car rolls back.
void TrafficCarBehaviour::ReadPose() {
    Quaternion rotation = body->Rotation();
    position = body->Position();
    forward = rotation * Vector3::Forward();
    up = rotation * Vector3::Up();
    currentVelocity = body->Velocity().Length();
    forwardVelocity = Dot(body->Velocity(), forward);
}

void TrafficCarBehaviour::SetCrashed(bool crashed) {
    Crashed = crashed;
    body->SetDrag(crashed ? 0.5f : 0.1f);
}

void TrafficCarBehaviour::Recover() {
    // A cosine of 0.6 is a lean of about 53 degrees. Lying there does not move lastCrashedTime, so
    // once upright the car recovers as soon as the wait since its last hit is over.
    if (up.y < uprightCosine) return SetCrashed(true);
    if (Crashed && backOnRoad && Now() >= lastCrashedTime + timeAfterBack) SetCrashed(false);
}

// There is no reverse gear: off its lane, on its side, before a player who waits for it, or against something
// that it does not see, it would block the street for ever.
void TrafficCarBehaviour::CountStrain() {
    constexpr float standing = 0.2f;              // m/s
    constexpr float besideLane = 2, askew = 0.5f; // metres, cosine
    const auto isMisplaced = [this] {
        if (up.y < uprightCosine) return true;
        const Vector3 way = (lookAheadPosition - position).WithY(0).Normalized();
        // The cosine 0.5 allows 60 degrees off the way. A car that brakes may stand askew or
        // beside its lane, but one on its side counts even then.
        return !Braking && (Dot(forward, way) < askew || DistanceFromWay(position) > besideLane);
    };
    const bool blocksPlayer = waitingPlayer && obstacle == waitingPlayer;
    const bool isStrained =
        currentVelocity < standing && (targetVelocity > 1 || blocksPlayer || isMisplaced());
    // A single step without strain starts the count again, so IsJammed needs more than 20 seconds
    // without a break.
    strainedFor = isStrained ? strainedFor + FrameTime() : 0;
}

bool TrafficCarBehaviour::IsJammed() const {
    constexpr float patience = 20; // seconds
    return Initialized && strainedFor > patience;
}

void TrafficCarBehaviour::OnContactEnter(const Contact& contact) {
    if (IsEnabled() && contact.otherCollider && crashLayer.Contains(contact.otherCollider->Object().Layer()))
        Hit();
}

// Every further hit starts the wait for recovery afresh.
void TrafficCarBehaviour::Hit() {
    SetCrashed(true);
    lastCrashedTime = Now();
}

void TrafficCarBehaviour::OnTriggerEnter(Handle<Collider> other) {
    // Zones are counted because they can overlap: after entering two and leaving one, the car is
    // still in a slow zone.
    if (other->Object().Layer() == limitSpeedLayer) ++slowZones;
}

void TrafficCarBehaviour::OnTriggerExit(Handle<Collider> other) {
    // The collider may be gone by now, and the count is kept from falling below 0.
    if (other && other->Object().Layer() == limitSpeedLayer) slowZones = std::max(slowZones - 1, 0);
}

void TrafficCarBehaviour::PauseAtSign() {
    if (!Sign || currentVelocity >= 0.2f) return;
    // Time counts only while the car is nearly at rest, so rolling up to the sign does not shorten
    // the stop.
    SignTime += FrameTime();
    if (SignTime >= signStopTime) Sign = Braking = false;
}

// Its manager may take it away here, or start it anew.
void TrafficCarBehaviour::WaitAtRoadEnd() {
    if (targetVelocity < 0.1f && Braking && !routeWrapper->HasNextPoint() && !routeWrapper->HasNextGroup()) {
        // The car is reported only after a second at the end and while unseen; if it is in view,
        // the wait goes on for as long as that lasts.
        if (timeToNoticeEnd <= 0 && !IsVisible()) return NoticeRoadEnd();
        timeToNoticeEnd -= FrameTime();
    } else if (timeToNoticeEnd < initialTimeToNoticeEnd && BaseTrafficManager::IsInServerRoom()) {
        timeToNoticeEnd = initialTimeToNoticeEnd;
    }
}

void TrafficCarBehaviour::GetCrossRoadDirection(const IRouteWrapper::Connections& ways) {
    // A reference to the wrapper's field, so the call to GetNextCrossroadDirection below sets it
    // too, without an assignment here.
    int& chosen = routeWrapper->NextCrossroadDirection;
    if (ways.empty() || chosen != -1) return;
    // With the decisions 1, 0, 2 and the index at 1, the car takes 0 again and moves the index to
    // 2. Only past the end of the record is a new choice made and added.
    if (LastDecisionIndex < std::ssize(decisionsOnCrossRoad)) {
        chosen = decisionsOnCrossRoad[std::size_t(LastDecisionIndex++)];
    } else {
        decisionsOnCrossRoad.push_back(routeWrapper->GetNextCrossroadDirection(ways));
        LastDecisionIndex = int(decisionsOnCrossRoad.size());
    }
    // The cast turns -1 into a huge number, so this catches a missing choice as well as one too
    // large. The record keeps the raw value, and a repeated -1 comes through here again.
    if (std::size_t(chosen) >= ways.size()) { // all are crowded: the first that is open
        auto open = std::ranges::find(ways, false, &GroupConnection::disabled);
        chosen = open == ways.end() ? 0 : int(open - ways.begin());
    }
    dir = routeWrapper->GetCrossroadDirection(ways[std::size_t(chosen)]->group->outgoingSide);
}

void TrafficCarBehaviour::NotifyIsGreenLight() {
    Braking = false;
    AppendNextPoint();
}

void TrafficCarBehaviour::PlayEngine() {
    AudioSource* source = engineAudio.audio.Get();
    if (!source) return;
    if (!source->IsPlaying()) source->Play();
    constexpr float standing = 0.4f, loudestAt = 14; // share of the volume; m/s
    // Standing cars sound at 0.4 of the volume, and at 7 m/s it is 0.7. A car that is not to be
    // heard plays on at volume 0.
    float volume = engineAudio.volume * Lerp(standing, 1, currentVelocity / loudestAt);
    source->SetVolume(engineAudio.IsVisible ? volume : 0);
    // The pitch runs from 0.5 to 1.5; with a factor of 1 it is 1 at 10 m/s and highest from 20
    // m/s.
    source->SetPitch(Clamp01(currentVelocity * 0.05f * engineAudio.pitchFactor) + 0.5f);
}

// At the player, who stands across its way.
void TrafficCarBehaviour::Complain() {
    bool isTurning = dir == Direction::Left || dir == Direction::Right;
    if (Braking || isTurning || !horn || !engineAudio.IsVisible) return;
    // An obstacle that faces within about 45 degrees of the car's own direction is driving along
    // with it and not standing across. The caller must have set obstacle.
    if (Dot(forward, obstacle->Transform().Forward()) >= 0.7f) return;
    float now = Now();
    if (now <= lastHornTime + timeBetweenHorn) return;
    // Horn and lights are tossed for separately. If neither comes up, lastHornTime stays, and the
    // next call may try again at once.
    auto coin = [] { return Random::Shared().Range(0, 100) > 50; };
    if (coin() && !horn->IsPlaying()) {
        horn->Play();
        lastHornTime = now;
    }
    if (coin()) {
        CarBlink = true;
        lastHornTime = now;
    }
}

} // namespace TrafficSystem
