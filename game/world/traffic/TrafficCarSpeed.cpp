#include "engine/physics/BoxCollider.h"
#include "engine/physics/Queries.h"
#include "engine/physics/RoadWheel.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/world/roads/SpeedUnitSettings.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/traffic/BaseTrafficManager.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "game/world/traffic/TrafficCarBody.h"

// How fast a traffic car wants to go, and what it must stop for.
namespace TrafficSystem {

using namespace engine;

namespace {

constexpr float freeRoad = 100;                               // metres
constexpr float slowSpeed = 20 / SpeedUnitSettings::unitToKm; // m/s, in bends and slow zones
constexpr float creepingSpeed = 1;
constexpr float standingSpeed = 0.1f;
constexpr float rollingSpeed = 2.5f;   // of a car ahead, from which on the next one follows it
constexpr float startMoveDistance = 3; // metres; nearer to where it must stop it does not set off
constexpr float startMoveDistanceToPlayer = 6;
constexpr float halfWayWidth = 2;
constexpr float halfRoom = 1.1f; // metres that a car needs to each side, also at the height of a bonnet

} // namespace

void TrafficCarBehaviour::CalculateVelocity() {
    targetVelocity = MaxVelocity;
    wheelBraking = false;
    if (Crashed) {
        Heed(0, freeRoad);
    } else {
        HeedRoad();
        if (obstacle) HeedObstacle();
        if (Braking) HeedRoadEnd();
    }
    ApplyTorques();
}

// It wants to be no faster than this in so many metres. Far from there it only rolls.
void TrafficCarBehaviour::Heed(float speed, float distance) {
    targetVelocity = std::min(targetVelocity, speed);
    wheelBraking |= currentVelocity > speed && currentVelocity >= brakingCurve.Evaluate(distance);
}

bool TrafficCarBehaviour::IsWithinReach(float distance) const {
    return distance < SightDistance() || currentVelocity >= brakingCurve.Evaluate(distance);
}

void TrafficCarBehaviour::HeedRoad() {
    if (MustGoSlowly()) Heed(slowSpeed, 0);
    if (Route.empty()) return;
    Handle<TrafficLineGroup> lane =
        TrafficLineGroup::FindGroup(manager->Config()->trafficPointType, Route[0]->groupId);
    if (lane) Heed(lane->maxAllowedSpeed / SpeedUnitSettings::unitToKm, freeRoad);
}

bool TrafficCarBehaviour::MustGoSlowly() const {
    auto isCurve = [&](std::size_t i) {
        return i < Route.size() && Route[i]->transitionType != TransitionType::Line;
    };
    return slowZones > 0 || isCurve(1) || isCurve(2) || std::abs(steeringAngle) > 5 ||
           Dot(forward, (steeringPathPosition - position).Normalized()) < 0.98f;
}

void TrafficCarBehaviour::HeedObstacle() {
    float distance = Distance(position, obstaclePosition) - frontStopOffset;
    if (!IsWithinReach(distance)) return;
    bool isPlayer = IsPlayerInTheWay();
    bool drivesOff =
        !isPlayer && Dot(obstacle->Velocity(), forward) > std::max(rollingSpeed, currentVelocity);
    bool isClose = distance <= (isPlayer ? startMoveDistanceToPlayer : startMoveDistance);
    Heed(isClose && !drivesOff ? 0 : obstacle->Velocity().Length(), distance);
    if (isPlayer && distance < stopDistance) Complain();
}

bool TrafficCarBehaviour::IsPlayerInTheWay() const {
    return std::ranges::count(manager->Players(), obstacle) > 0;
}

Handle<RigidBody> TrafficCarBehaviour::NearestPlayer() const {
    std::span<const Handle<RigidBody>> players = manager->Players();
    if (players.empty()) return nullptr;
    return std::ranges::min(
        players, {}, [&](const Handle<RigidBody>& player) { return Distance(player->Position(), position); });
}

void TrafficCarBehaviour::HeedRoadEnd() {
    float distance = Distance(position, roadEndPos) - frontStopOffset;
    if (IsWithinReach(distance)) Heed(distance > startMoveDistance ? creepingSpeed : 0, distance);
    if (distance < 0.1f) body->SetVelocity({0, body->Velocity().y, 0});
}

void TrafficCarBehaviour::ApplyTorques() {
    constexpr float easing = 0.25f; // m/s below the target; without it motor and brake would take turns
    wheelBraking |= targetVelocity < standingSpeed && forwardVelocity <= standingSpeed;
    float torque = wheelBraking ? 0 : motorTorque * Clamp01((targetVelocity - forwardVelocity) / easing);
    // Uphill the front wheels would lose their grip, so all pull.
    bool isUphill = Route.size() >= 2 && Route[1]->Position().y - Route[0]->Position().y > 0.3f;
    for (std::size_t i = 0; i < wheelColliders.size(); ++i) {
        wheelColliders[i]->SetMotorTorque(isUphill ? torque / 2 : i < 2 ? torque : 0);
        wheelColliders[i]->SetBrakeTorque(wheelBraking ? brakeTorque : 0);
    }
}

void TrafficCarBehaviour::DetectObstacles() {
    if (++framesCount < framesPerRaycast) return;
    framesCount = 0;
    NoteWaitingPlayer();
    obstacle = nullptr;
    Vector3 from = position + up + (castsFromNose ? forward : Vector3());
    Vector3 direction = (lookAheadPosition + up - from).Normalized();
    const Handle<BoxCollider> box = Get<BoxCollider>();
    const float room = std::max(halfRoom, box ? box->Size().x / 2 : 0);        // a bus needs more
    float radius = std::min(3.0f, Lerp(10.0f, room, Dot(forward, direction))); // wider where the way bends
    float nearest = freeRoad;
    auto sweep = [&](const Vector3& towards, float beyond, LayerMask layers, bool stopsAtOnce) {
        static std::array<RayHit, 10> hits;
        int count =
            SphereCastAll(from, radius, towards, SightDistance() + beyond, {layers, true, &Object()}, hits);
        for (const RayHit& hit : std::span(hits).first(std::size_t(count))) {
            if (hit.distance >= nearest || !IsObstacle(hit)) continue;
            nearest = hit.distance;
            obstacle = hit.collider->Body();
            obstaclePosition = stopsAtOnce || hit.distance <= 0 ? position : hit.point;
        }
    };
    sweep(direction, 6, waitingPlayer ? crashLayer & laneUserLayers : crashLayer, false);
    DetectPlayers(nearest);
    Handle<RigidBody> other = GivesWay() ? NearestPlayer() : nullptr;
    if (other && other->Velocity().Length() > 0.5f) {
        const engine::Transform& player = other->Transform();
        Vector3 toPlayer = (player.Position() - from).Normalized();
        float ahead = Dot(toPlayer, forward);
        if (ahead > -0.6f && Dot(direction, player.Forward()) > 0)
            sweep(toPlayer, 9, playerLayer, ahead < 0.7f);
    }
    if (waitingPlayer) {
        constexpr float justAhead = -6; // metres; who stands looks half a metre beyond his nose
        radius = room;
        sweep(direction, 6, crashLayer, false);
        sweep(forward, justAhead, crashLayer, false); // in a bend its outer corner goes there
    }
    EndMutualWait();
    if (!obstacle) castsFromNose = !castsFromNose;
}

// A player may wait for it on a crossroad as it does for him. After a while it needs no more than its own
// room to get past him.
void TrafficCarBehaviour::NoteWaitingPlayer() {
    constexpr float patience = 5, standing = 0.5f; // seconds, m/s
    // His trailer is a body of its own.
    const bool isPlayers =
        obstacle && (IsPlayerInTheWay() || playerLayer.Contains(obstacle->Object().Layer()));
    const bool facesIt =
        isPlayers && Dot(obstacle->Transform().Forward(), position - obstacle->Position()) > 0;
    if (facesIt && carBody && carBody->StandingFor() > patience) waitingPlayer = obstacle;
    if (!OnCrossroad || (waitingPlayer && waitingPlayer->Velocity().Length() > standing))
        waitingPlayer = nullptr;
}

// Two who turn off side by side can stand in each other's way. Who has the other less before him goes, past
// him and no nearer.
void TrafficCarBehaviour::EndMutualWait() {
    constexpr float patience = 20, near = 6; // seconds, metres
    if (passing && Distance(passing->Position(), position) > near) passing = nullptr;
    Handle<TrafficCarBehaviour> other = obstacle ? obstacle->Get<TrafficCarBehaviour>() : nullptr;
    if (!other || other->obstacle != body || other->passing || !carBody || !other->carBody) return;
    const Vector3 way = other->position - position;
    if (way.Length() > near || Dot(forward, way) >= -Dot(other->forward, way)) return;
    if (std::min(carBody->StandingFor(), other->carBody->StandingFor()) < patience) return;
    passing = std::exchange(obstacle, nullptr);
}

// The casts miss a player who waits ahead, where the way begins to bend, and one whose car a window holds.
// They also find none in the town while he who drives a room's cars is in a mission or a garage.
void TrafficCarBehaviour::DetectPlayers(float& nearest) {
    constexpr float halfLength = 2.5f, halfWidth = 0.9f; // metres, of a player's car
    for (const Handle<RigidBody>& player : manager->Players()) {
        const bool isSolid = player->HasCollisions();
        if (isSolid && Dot(player->Transform().Forward(), forward) < 0.7f) continue;
        const float width = halfWayWidth + (isSolid ? 0 : halfWidth);
        Handle<Lotmark::CompoundVehicle> held = isSolid ? nullptr : player->Get<Lotmark::CompoundVehicle>();
        held ? DetectHeld(*held, width, nearest)
             : DetectPlayerAt(player->Position(), halfLength, width, player, nearest);
    }
}

// It may be long, tow a trailer and stand across the lane.
void TrafficCarBehaviour::DetectHeld(const Lotmark::CompoundVehicle& vehicle, float width, float& nearest) {
    constexpr float interval = 1; // metres
    auto detectPart = [&](const Lotmark::Vehicle& part, const Vector3& pivot) {
        if (!part.IsActive()) return;
        const Box& bounds = part.vehicleBounds;
        const int count = int(bounds.size.z / interval) + 1;
        for (int i = 0; i <= count; ++i) {
            const float z = Lerp(bounds.Min().z, bounds.Max().z, float(i) / float(count));
            DetectPlayerAt(part.Transform().ToWorld(Vector3{0, 0, z} - pivot), 0, width, vehicle.Body(),
                           nearest);
        }
    };
    detectPart(*vehicle.mainPoweredVehicle, {});
    for (std::size_t i = 0; i < vehicle.Trailers().size(); ++i)
        detectPart(*vehicle.Trailers()[i], vehicle.TrailerPlaces()[i]);
}

void TrafficCarBehaviour::DetectPlayerAt(const Vector3& place, float reach, float width,
                                         const Handle<RigidBody>& player, float& nearest) {
    const Vector3 way = place - position;
    const float distance = way.Length() - reach;
    if (distance >= std::min(nearest, SightDistance() + 7) || Dot(way, forward) <= 0) return;
    if (DistanceFromWay(place) > width) return;
    nearest = distance;
    obstacle = player;
    obstaclePosition = position + way.Normalized() * distance;
}

bool TrafficCarBehaviour::IsObstacle(const RayHit& hit) const {
    Handle<RigidBody> other = hit.collider->Body();
    if (!other || other == passing) return false;
    if (!laneUserLayers.Contains(hit.collider->Object().Layer())) return true;
    bool isPerson = !other->Get<TrafficCarBehaviour>();
    if (isPerson && Dot(forward, other->Position() - position) < 0.7f) return false;
    return DistanceFromWay(hit.point) <= halfWayWidth || DistanceFromWay(other->Position()) <= halfWayWidth;
}

// Where there are no lights: turning left, or right from a stop sign.
bool TrafficCarBehaviour::GivesWay() const {
    const Handle<TrafficCrossing>& crossing = routeWrapper->LastCrossing;
    if (!crossing || !crossing->allwaysGreen) return false;
    Handle<TrafficLineGroup> lane = routeWrapper->GetCurrentGroup();
    return dir == Direction::Left || (dir == Direction::Right && lane && lane->stopSign);
}

} // namespace TrafficSystem
