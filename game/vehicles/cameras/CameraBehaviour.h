#pragma once

#include "engine/scene/Component.h"

namespace OrbitingFollowCamera {

class CameraController;
class CameraObstaclesDetector;

// Whether the camera follows the car's heading and roll, or all its axes, as it must in a loop.
enum class CameraMode : std::int32_t { WorldRelative = 0, TargetRelative = 1 };

// The rig that carries the camera: in each late frame it glides to its distance and angles from the target.
// Distances are metres, angles degrees, dampings rates per second.
class CameraBehaviour : public engine::Component {
    DESCRIBED(CameraBehaviour)

public:
    engine::Handle<CameraController> CamController;
    engine::Handle<CameraObstaclesDetector> cameraObstacleDetector;

    CameraMode cameraMode = CameraMode::WorldRelative;
    engine::Handle<engine::Transform> target;
    float yawAngle = 0;
    float pitchAngle = 0;
    float rotationDamping = 4;
    float targetPositionDamping = 5;
    float distanceDamping = 5;
    float pitchAngleMin = 5;
    float pitchAngleMax = 90;
    float distanceMin = 5;
    float distanceMax = 100;
    engine::Vector3 targetOffset;   // in the target's axes
    engine::Vector3 rotationOffset; // of a fixed camera
    bool isFixed = false;

    // The wanted distance. One that is asked for beyond either limit becomes the smaller limit.
    float Distance() const;
    void SetWantedDistance(float wanted);
    void SetDistance(float newDistance); // and jumps there
    float CurrentDistance() const { return currentDistance; }
    engine::Event<bool> DistanceChanged; // by the player's hand; whether it may grow

    void SetInPlaceImmediately();
    void SetTailcamRotationImmediately(const std::string& relativePosition);
    void ResetCameraOffset() { targetOffset = rotationOffset = {}; }
    engine::Quaternion GetTargetRotation() const { return RotationRaisedBy(lift); }
    engine::Quaternion RotationRaisedBy(float degrees) const;
    engine::Vector3 FollowedPoint() const;

    static float ClampAngle(float angle, float min, float max);
    // Exact for a target that moves evenly during the frame, so the gap is the same at every frame rate.
    static engine::Vector3 SmoothApproach(const engine::Vector3& pastCameraPosition,
                                          const engine::Vector3& pastTargetPosition,
                                          const engine::Vector3& targetPos, float speed);

    void OnLateFrame() override { UpdateCameraTransform(); }
    virtual void UpdateCameraTransform();

private:
    void Place(const engine::Quaternion& rotation);

    float distance = 0;
    float currentDistance = 0;
    float lift = 0;                     // degrees, while it looks over an obstacle
    float wantedLift = 0;               // when it last looked for one
    float sinceLook = 0;                // seconds
    engine::Vector3 targetPosition;     // trails the followed point
    engine::Vector3 lastTargetPosition; // the followed point of the last update
};

// How much of the remaining way a damped value goes in this time.
float DampedShare(float damping, float seconds);

} // namespace OrbitingFollowCamera
