/*
 * Casts rays and spheres around the target and changes the rig's distance, limits, damping and
 * pitch when they hit something. OnFrame looks ahead, then tests the distance, then tilts. The
 * optional backups `collision` and `pitch` hold the rig's values from before the first hit, and
 * their presence marks that a change is in force. Initialize has to supply the rig first.
 * BeforeWalls and WantedLift only answer questions and leave the rig as it is, while the
 * transparency methods fade the vehicle when the camera comes too close.
 */
#include "game/vehicles/cameras/CameraObstaclesDetector.h"

#include "engine/render/DebugDraw.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/RelativePosition.h"
#include "game/vehicles/effects/PlayerTransparency.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"

namespace OrbitingFollowCamera {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::PlayersCar;

DESCRIBE(CameraObstaclesDetector) {
    c.Base<Component>();
    c.FIELD(raysDebugEnabled).FIELD(isEnabled);
    c.FIELD(isCollisionDetectEnabled).FIELD(isPitchCollisionDetectEnabled).FIELD(isYawCollisionDetectEnabled);
    c.FIELD(layerMask).FIELD(cameraColliders).FIELD(sphereCastRadius).FIELD(sphereCastRotationOffset);
    c.FIELD(baseTransparencyEnabled);
}

namespace {

constexpr float RayExtraOffset = 0.2f;  // metres that the camera keeps from a wall
constexpr float NearestDistance = 0.5f; // metres, when the view's own limit can't be kept
constexpr float RoomBelow = 0.5f;       // metres; what lies further below the camera stops the tilt

// Zero stands for nothing found yet, and points behind or level are passed over: 3, -1 and 2 leave
// 2.
void KeepNearest(float& nearest, float distance) {
    if (distance > 0 && (nearest == 0 || distance < nearest)) nearest = distance;
}

} // namespace

void CameraObstaclesDetector::OnCreated() {
    GameplayEvents::VehicleDestroyed.Add(this, &CameraObstaclesDetector::ResetTransparency);
}

void CameraObstaclesDetector::OnDestroyed() {
    if (rig) PasteSettingsBackup();
    ResetTransparency();
}

void CameraObstaclesDetector::Initialize(Handle<CameraBehaviour> cameraBehaviour, bool allowsTransparency) {
    rig = cameraBehaviour;
    rig->cameraObstacleDetector = this;
    transparencyEnabled = allowsTransparency;
}

void CameraObstaclesDetector::SwitchTo(const RelativePosition& position) {
    // The backups are dropped here, not pasted, because the new view brings its own distance and
    // angles.
    ResetCameraState(position.distance);
    isEnabled = position.detectObstacles;
    if (position.id == RelativePosition::FreeID) {
        // Stored only on the first switch to the free view; a second one would store the flags
        // that are already switched off.
        if (!beforeFreeView)
            beforeFreeView = Tests{isPitchCollisionDetectEnabled, isYawCollisionDetectEnabled};
        isPitchCollisionDetectEnabled = isYawCollisionDetectEnabled = false;
    } else if (std::optional<Tests> tests = std::exchange(beforeFreeView, std::nullopt)) {
        isPitchCollisionDetectEnabled = tests->pitch;
        isYawCollisionDetectEnabled = tests->yaw;
    }
}

void CameraObstaclesDetector::ResetCameraState(float frontRaycastLength) {
    if (cameraColliders.empty()) {
        isCollisionDetectEnabled = false;
        Nembrio::Log::Error(
            "CameraObstacleDetector's isCollisionDetectEnabled bool is enabled, but there are no "
            "colliders set in CameraColliders. Im setting collision detection off");
    }
    ResetTransparency();
    if (collision) rig->distanceDamping = collision->distanceDamping; // no view sets this one
    collision.reset();
    pitch.reset();
    // The ray reaches two thirds of the view's distance: 9 metres give 6.
    frontRayLength = frontRaycastLength / 1.5f;
}

void CameraObstaclesDetector::OnFrame() {
    if (!isEnabled || !rig || !rig->target) return;
    // With the pitch test off the empty result makes Tilt return at once.
    CastInfo ahead = isPitchCollisionDetectEnabled ? TestFront() : CastInfo();
    if (isCollisionDetectEnabled) TestDistance();
    Tilt(ahead);
}

// As far as its probes: they would meet a wall that is nearer, and a jolt moves the picture's corners as far.
float CameraObstaclesDetector::Room() const {
    float farthest = 0;
    for (const Handle<engine::Transform>& probe : cameraColliders)
        if (probe) farthest = std::max(farthest, probe->LocalPosition().Length());
    return farthest;
}

Vector3 CameraObstaclesDetector::BeforeWalls(const Vector3& place) const {
    if (!isEnabled || !isCollisionDetectEnabled || !rig->target) return place;
    const Vector3 from = rig->target->Position();
    Vector3 way = place - from;
    const float room = Room();
    float start = room; // metres around the car's middle
    std::array<RayHit, 4> touched;
    // An almost standing cast gathers the walls that already touch a ball of this radius around
    // the car's middle.
    const int count = SphereCastAll(from, room, way, 0.001f, {layerMask}, touched);
    // No cast meets what its ball touches at the start, as when a motorbike stands along a wall: the camera
    // stays beside that.
    for (const RayHit& wall : std::span(touched).first(count)) {
        const Vector3 gap = from - wall.point, out = gap.Normalized();
        // Pushes the end of the way out until it is `room` away from the wall. With room 0.5 and a
        // wall 0.3 beside a way that runs along it, the push is 0.2.
        way += out * std::max(0.0f, room - Dot(gap + way, out));
        // The ball for the main cast shrinks to just less than the gap, so that it starts clear of
        // this wall and can still meet it further on: a gap of 0.3 gives 0.297.
        start = std::min(start, gap.Length() * 0.99f);
    }
    RayHit hit;
    if (!SphereCast(from, start, way, way.Length(), {layerMask}, hit)) return from + way;
    return from + way.Normalized() * hit.distance;
}

float CameraObstaclesDetector::WantedLift() const {
    constexpr float step = 12; // degrees
    if (!isEnabled || !isCollisionDetectEnabled || !rig || !rig->target || rig->isFixed) return 0;
    const float steepest = 90 - rig->pitchAngle; // straight from above there is room beside any wall
    const float room = Room();
    const Vector3 from = rig->FollowedPoint();
    std::optional<float> lowest; // from which it sees the car's middle
    // Tries lifts from the lowest up and cuts the last one to `steepest`: at pitch 20 these are 0,
    // 12, 24, 36, 48, 60 and 70. The first that sees both the middle and the tail wins, then the
    // lowest that sees the middle, else 0.
    for (float next = 0; next < steepest + step; next += step) {
        const float lift = std::min(next, steepest);
        const Vector3 back = rig->RotationRaisedBy(lift) * -Vector3::Forward();
        RayHit hit;
        if (SphereCast(from, room, back, DefaultDistance(), {layerMask}, hit)) continue;
        if (SeesTail(from + back * DefaultDistance())) return lift;
        if (!lowest) lowest = lift;
    }
    return lowest.value_or(0);
}

// A long vehicle's end may stand before a wall that its middle is well away from.
bool CameraObstaclesDetector::SeesTail(const Vector3& eye) const {
    constexpr float inset = 0.2f, height = 0.4f; // metres, share of the whole
    Handle<Lotmark::CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle) return true;
    const Box& whole = vehicle->totalBounds;
    // Both rear corners must be in sight, each taken a little inside the bounds and at 40 percent
    // of their height. The rays run from the vehicle to the eye.
    return std::ranges::none_of(std::array{-1, 1}, [&](int side) {
        const Vector3 end =
            vehicle->Transform().ToWorld({whole.centre.x + float(side) * (whole.Extents().x - inset),
                                          whole.Min().y + height * whole.size.y, whole.Min().z + inset});
        RayHit hit;
        return Raycast(end, (eye - end).Normalized(), Distance(eye, end), {layerMask}, hit);
    });
}

CameraObstaclesDetector::CastInfo CameraObstaclesDetector::TestFront() {
    const engine::Transform& camera = rig->Transform();
    int count = CastAhead(camera.Position());
    if (count == 0) {
        // The lowered camera rises only when there is room above it too, or it would bob up and down.
        if (pitch && CastAhead(camera.Position() + Vector3{0, sphereCastRadius, -0.5f}) == 0)
            ReleasePitchBackup();
        return {};
    }
    // Taken at the first hit, before Tilt lowers the camera; later hits must not overwrite it with
    // lowered angles.
    if (!pitch) pitch = PitchBackup{rig->rotationDamping, rig->pitchAngle};
    CastInfo ahead;
    // Each point counts for the sides on which its coordinate is positive: y = -0.3 leaves `up`
    // alone and offers 0.3 to `down`.
    for (const RayHit& hit : std::span(raycastHitArray).first(count)) {
        Vector3 point = camera.ToLocal(hit.point);
        KeepNearest(ahead.front, point.z);
        KeepNearest(ahead.up, point.y);
        KeepNearest(ahead.down, -point.y);
    }
    return ahead;
}

// The direction follows the target and the rig's yaw but not its pitch, so tilting doesn't turn
// the cast. Each call reuses raycastHitArray, so hits must be read before the next one.
int CameraObstaclesDetector::CastAhead(const Vector3& from) {
    Vector3 direction = rig->target->Rotation() * Quaternion::Euler(sphereCastRotationOffset) *
                        Quaternion::Euler(0, rig->yawAngle, 0) * Vector3::Forward();
    Show(from, direction * frontRayLength);
    return SphereCastAll(from, sphereCastRadius, direction, frontRayLength, {layerMask}, raycastHitArray);
}

void CameraObstaclesDetector::Tilt(const CastInfo& ahead) {
    bool isInTheWay = (ahead.front > 0 || ahead.up > 0) && ahead.down < RoomBelow;
    // Without the check of the frame time, a frame of no length would still drop the camera to its
    // lowest pitch when something is only above it.
    if (!isInTheWay || rig->pitchAngle <= rig->pitchAngleMin || FrameTime() == 0) return;
    // The nearer the thing in front, the faster the tilt: with a ray of 6 metres, something at 2
    // lowers the camera by 9 degrees a second, at 6 by 3.
    float lowered = ahead.front > 0 ? rig->pitchAngle - 3 * frontRayLength / ahead.front * FrameTime()
                                    : rig->pitchAngleMin;
    rig->pitchAngle = std::clamp(lowered, rig->pitchAngleMin, rig->pitchAngleMax);
}

void CameraObstaclesDetector::TestDistance() {
    std::optional<ProbeHit> hit = NearestProbeHit();
    if (!hit) {
        if (collision) ResetTransparency();
        return ReleaseCollisionBackup();
    }
    // Must come before distanceMax is overwritten below. While it exists, DefaultDistance answers
    // from it, so the probes keep reaching as far as the unhindered camera would.
    if (!collision)
        collision =
            CollisionBackup{rig->Distance(), rig->distanceDamping, rig->distanceMin, rig->distanceMax};
    rig->distanceMax = hit->distance;
    // Outwards the camera may take its time, but inwards it has to jump, or the obstacle would
    // stand between it and the car meanwhile.
    if (hit->distance > rig->CurrentDistance())
        GlideOutTo(*hit);
    else
        JumpInTo(hit->distance);
}

std::optional<CameraObstaclesDetector::ProbeHit> CameraObstaclesDetector::NearestProbeHit() const {
    const engine::Transform& car = *rig->target;
    Vector3 sideways = Quaternion::AngleAxis(rig->yawAngle, car.Up()) * Vector3::Right();
    std::optional<ProbeHit> nearest;
    for (const Handle<engine::Transform>& probe : cameraColliders) {
        if (!probe) continue;
        float depth = -probe->LocalPosition().z;
        // Shifted sideways by the probe's own x, so that the rays start side by side and not all
        // from the car's middle.
        Vector3 from = car.ToWorld(sideways * probe->LocalPosition().x);
        Vector3 direction = (probe->Position() - from).Normalized();
        float length = DefaultDistance() + depth;
        Show(from, direction * length);
        RayHit hit;
        if (!Raycast(from, direction, length, {layerMask}, hit)) continue;
        if (nearest && hit.distance >= nearest->distance) continue;
        // Keeps the offset only where there is room for it: with a depth of 0.5 a hit at 5 becomes
        // 4.8, while one at 0.6 stays 0.6.
        bool hasRoom = hit.distance - depth >= RayExtraOffset;
        nearest = ProbeHit{hasRoom ? hit.distance - RayExtraOffset : hit.distance, depth};
    }
    return nearest;
}

void CameraObstaclesDetector::GlideOutTo(const ProbeHit& hit) {
    // Only once the camera is beyond the view's own minimum does that limit come back and the car
    // turn solid.
    if (rig->CurrentDistance() > collision->distanceMin) {
        rig->distanceMin = collision->distanceMin;
        SetTransparency(false);
    }
    // The probe lies behind the camera, so its depth comes off: a hit of 4.8 with depth 0.5 asks
    // for 4.3.
    rig->SetWantedDistance(hit.distance - hit.depth);
    // The nearer the obstacle, the faster the camera settles.
    rig->distanceDamping = collision->distanceDamping * (hit.depth + collision->distance + 1 - hit.distance);
}

void CameraObstaclesDetector::JumpInTo(float distance) {
    bool isTooClose = distance < collision->distanceMin;
    // With a minimum of 4, a wall at 2.5 lowers the limit to 0.5 and makes the car see-through;
    // one at 5 keeps the limit and the car solid.
    rig->distanceMin = isTooClose ? NearestDistance : collision->distanceMin;
    rig->SetDistance(distance);
    SetTransparency(isTooClose);
}

// Does nothing without a backup, so it may be called on every clear frame. The distance is only
// wished for, so the camera glides back.
void CameraObstaclesDetector::ReleaseCollisionBackup() {
    if (!collision) return;
    rig->distanceMax = collision->distanceMax;
    rig->distanceMin = collision->distanceMin;
    rig->distanceDamping = collision->distanceDamping;
    rig->SetWantedDistance(collision->distance);
    collision.reset();
}

void CameraObstaclesDetector::ReleasePitchBackup() {
    if (!pitch) return;
    rig->rotationDamping = pitch->rotationDamping;
    rig->pitchAngle = pitch->pitchAngle;
    pitch.reset();
}

void CameraObstaclesDetector::PasteSettingsBackup() {
    ReleaseCollisionBackup();
    ReleasePitchBackup();
}

void CameraObstaclesDetector::CollisionDetectSwitch(bool enabled, bool passDefaultValues) {
    // Without `passDefaultValues` the backup stays, and DefaultDistance goes on answering from it.
    if (passDefaultValues) ReleaseCollisionBackup();
    isCollisionDetectEnabled = enabled;
    ResetTransparency();
}

void CameraObstaclesDetector::PitchCollisionDetectSwitch(bool enabled, bool passDefaultValues) {
    if (passDefaultValues) ReleasePitchBackup();
    isPitchCollisionDetectEnabled = enabled;
}

void CameraObstaclesDetector::Show(const Vector3& from, const Vector3& way) const {
    if (raysDebugEnabled) DebugDraw::Ray(from, way, engine::Color::Blue(), 0.02f);
}

void CameraObstaclesDetector::SetTransparencyEnabled(bool enabled) {
    // Has to come before the flag changes: SetTransparency returns early once transparency is off,
    // and the car would stay see-through.
    if (!enabled) ResetTransparency();
    transparencyEnabled = enabled;
}

void CameraObstaclesDetector::SetTransparentableObjects() {
    using Lotmark::PlayerTransparency;
    // The old controllers must be told before the list is cleared, as nothing here reaches them
    // afterwards.
    ResetTransparency();
    transparencyControllers.clear();
    if (!TransparencyEnabled() || !PlayersCar::Vehicle()) return;

    const Lotmark::CompoundVehicle& vehicle = *PlayersCar::Vehicle();
    // Asked before GetOrAdd below, which would make the answer true for any vehicle. When the
    // vehicle brings its own, trailers without one are left as they are, and SetTransparency skips
    // their empty entries.
    bool bringsItsOwn = bool(vehicle.Get<PlayerTransparency>());
    transparencyControllers.push_back(vehicle.Object().GetOrAdd<PlayerTransparency>());
    for (const Handle<Lotmark::Trailer>& trailer : vehicle.Trailers()) {
        engine::SceneObject& object = trailer->Object();
        transparencyControllers.push_back(bringsItsOwn ? object.Get<PlayerTransparency>()
                                                       : object.GetOrAdd<PlayerTransparency>());
    }
}

void CameraObstaclesDetector::SetTransparency(bool value) {
    // The tests call this every frame, so the controllers hear only of a change.
    if (!TransparencyEnabled() || value == transparencyRunning) return;
    transparencyRunning = value;
    for (const auto& controller : transparencyControllers) {
        if (controller) controller->SetTransparent(value, true, Lotmark::PlayerTransparency::Wish::Camera);
    }
}

} // namespace OrbitingFollowCamera
