#pragma once

#include "engine/physics/RigidBody.h"

namespace engine {

// A simple wheel for traffic cars: one ray, a spring and a grip limit. Its object, below the body's, marks
// the wheel's centre with the spring fully pressed; its up axis is the spring.
class RoadWheel final : public Component {
    DESCRIBED(RoadWheel)

public:
    // These hold until they are written again.
    void SetMotorTorque(float newtonMetres);
    void SetBrakeTorque(float newtonMetres);
    void SetSteerAngle(float degrees); // clockwise as seen from above

    float Radius() const { return radius; }
    float SuspensionDistance() const { return suspensionDistance; }
    // As of the last step.
    bool IsOnGround() const { return isOnGround; }
    // In the world. In the wheel's own space its height is -(radius + how far the spring is out).
    const Vector3& ContactPoint() const { return contactPoint; }
    // Where the visible wheel stands, steered and turned.
    void WorldPose(Vector3& position, Quaternion& rotation) const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class TrafficWheels;
    void WakeBody();

    float radius = 0.35f;            // metres
    float suspensionDistance = 0.2f; // from fully pressed to fully out, metres
    float springRate = 30000;        // N/m
    float damping = 3000;            // N·s/m
    float grip = 1;                  // sideways and lengthwise force per load

    float motorTorque = 0;
    float brakeTorque = 0;
    float steerAngle = 0;
    bool isOnGround = false;
    Vector3 contactPoint;
    float springLength = 0.2f;
    float spin = 0;      // radians per second
    float turnAngle = 0; // of the visible wheel, radians
};

} // namespace engine
