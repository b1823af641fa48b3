#include "game/vehicles/cameras/CameraBehaviour.h"

#include "game/common/Moment.h"
#include "game/vehicles/cameras/CameraObstaclesDetector.h"
#include "game/vehicles/cameras/RelativePosition.h"
#include "game/vehicles/physics/CarMaths.h"

namespace OrbitingFollowCamera {

using namespace engine;
using Kordyn::Limit;

DESCRIBE(CameraMode) {
    c.VALUE(WorldRelative).VALUE(TargetRelative);
}

DESCRIBE(CameraBehaviour) {
    c.Base<Component>().Order(Hook::LateFrame, -10); // before all that faces the camera
    c.FIELD(cameraMode).FIELD(target).FIELD(distance).FIELD(yawAngle).FIELD(pitchAngle);
    c.FIELD(rotationDamping).FIELD(targetPositionDamping).FIELD(distanceDamping);
    c.FIELD(pitchAngleMin).FIELD(pitchAngleMax).FIELD(distanceMin).FIELD(distanceMax);
    c.FIELD(targetOffset).FIELD(rotationOffset).FIELD(isFixed);
}

float DampedShare(float damping, float seconds) {
    return 1 - Exp(-damping * seconds);
}

float CameraBehaviour::Distance() const {
    return Limit(distance, distanceMin, distanceMax);
}

void CameraBehaviour::SetWantedDistance(float wanted) {
    distance = wanted < distanceMin || wanted > distanceMax ? distanceMin : wanted;
}

void CameraBehaviour::SetDistance(float newDistance) {
    SetWantedDistance(newDistance);
    currentDistance = newDistance;
}

float CameraBehaviour::ClampAngle(float angle, float min, float max) {
    if (angle < -360) angle += 360;
    if (angle > 360) angle -= 360;
    return Limit(angle, min, max);
}

Vector3 CameraBehaviour::SmoothApproach(const Vector3& pastCameraPosition, const Vector3& pastTargetPosition,
                                        const Vector3& targetPos, float speed) {
    float t = FrameTime() * speed;
    if (t <= 0) return pastCameraPosition;
    Vector3 steadyGap = (targetPos - pastTargetPosition) / t;
    Vector3 surplus = pastCameraPosition - pastTargetPosition + steadyGap;
    return targetPos - steadyGap + surplus * Exp(-t);
}

// Behind a car on its roof the street must not hang from the sky.
static float FollowedRoll(float angle) {
    constexpr float most = 8; // degrees
    float roll = ToDegrees(Asin(std::clamp(Sin(ToRadians(angle)), -1.0f, 1.0f)));
    return std::clamp(roll, -most, most);
}

// Of a car that lies on its roof or side, the point above it must not be in the ground or in a wall.
Vector3 CameraBehaviour::FollowedPoint() const {
    const Vector3 above = target->ToWorld(targetOffset);
    const float lies = std::clamp(2 - 4 * target->Up().y, 0.0f, 1.0f); // from a tilt of 60 degrees on
    if (lies == 0 || isFixed || cameraMode == CameraMode::TargetRelative) return above;
    const Vector3 upright = target->Position() + Quaternion::Euler(0, target->Angles().y, 0) * targetOffset;
    return Lerp(above, upright, lies);
}

Quaternion CameraBehaviour::RotationRaisedBy(float degrees) const {
    if (!target) return Quaternion::Identity();
    if (cameraMode == CameraMode::WorldRelative) {
        Vector3 angles = target->Angles();
        return Quaternion::Euler(pitchAngle + degrees, yawAngle + angles.y,
                                 isFixed ? angles.z : FollowedRoll(angles.z));
    }
    Quaternion yaw = Quaternion::AngleAxis(yawAngle, target->Up());
    return Quaternion::AngleAxis(pitchAngle + degrees, yaw * target->Right()) * yaw * target->Rotation();
}

void CameraBehaviour::SetInPlaceImmediately() {
    lift = wantedLift = target && cameraObstacleDetector ? cameraObstacleDetector->WantedLift() : 0;
    currentDistance = Distance();
    if (target) targetPosition = lastTargetPosition = FollowedPoint();
    Place(GetTargetRotation());
    UpdateCameraTransform();
}

void CameraBehaviour::SetTailcamRotationImmediately(const std::string& relativePosition) {
    if (relativePosition == RelativePosition::TailcamID) Transform().SetAngles({90, 0, 0});
}

void CameraBehaviour::UpdateCameraTransform() {
    if (!target) return;
    Vector3 followed = FollowedPoint();
    if (isFixed) {
        lift = 0;
        targetPosition = lastTargetPosition = followed; // a glide away from here begins at the car
        return Transform().SetPose(followed, GetTargetRotation() * Quaternion::Euler(rotationOffset));
    }
    bool isPaused = Clock::TimeScale() == 0;
    float seconds = isPaused ? Clock::UnscaledFrameTime() : FrameTime();
    // A rewound car goes back so fast that a camera that trails would have it behind.
    targetPosition =
        isPaused || Lotmark::Moment::isRewinding
            ? followed
            : SmoothApproach(targetPosition, lastTargetPosition, followed, targetPositionDamping);
    lastTargetPosition = followed;
    constexpr float liftDamping = 3, looksEvery = 0.1f; // a second; seconds
    if ((sinceLook += seconds) >= looksEvery) {
        sinceLook = 0;
        wantedLift = cameraObstacleDetector ? cameraObstacleDetector->WantedLift() : 0;
    }
    lift = Lerp(lift, wantedLift, DampedShare(liftDamping, seconds));
    pitchAngle = ClampAngle(pitchAngle, pitchAngleMin, pitchAngleMax);
    currentDistance = Lerp(currentDistance, Distance(), DampedShare(distanceDamping, seconds));
    Place(Lerp(Transform().Rotation(), GetTargetRotation(), DampedShare(rotationDamping, seconds)));
}

void CameraBehaviour::Place(const Quaternion& rotation) {
    Vector3 place = targetPosition + rotation * Vector3{0, 0, -currentDistance};
    Transform().SetPose(cameraObstacleDetector ? cameraObstacleDetector->BeforeWalls(place) : place,
                        rotation);
}

} // namespace OrbitingFollowCamera
