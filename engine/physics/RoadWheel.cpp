/*
 * Takes the orders for a wheel and reports where it stands; the world's list of wheels, which it
 * joins while enabled, is what moves it. Torques that are not finite are dropped without a
 * message.
 */
#include "engine/physics/RoadWheel.h"

#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

DESCRIBE(RoadWheel) {
    c.Name("RoadWheel").Base<Component>();
    c.FIELD(radius).FIELD(suspensionDistance).FIELD(springRate).FIELD(damping).FIELD(grip);
}

void RoadWheel::OnEnabled() {
    PhysicsWorld::Get().wheels.Add(*this);
}

void RoadWheel::OnDisabled() {
    PhysicsWorld::Get().wheels.Remove(*this);
    isOnGround = false;
}

void RoadWheel::SetMotorTorque(float newtonMetres) {
    if (motorTorque == newtonMetres || !std::isfinite(newtonMetres)) return;
    motorTorque = newtonMetres;
    WakeBody();
}

void RoadWheel::SetBrakeTorque(float newtonMetres) {
    if (brakeTorque == newtonMetres || !std::isfinite(newtonMetres)) return;
    // A weaker brake may let a resting car roll, so the body must wake; a stronger one only holds
    // it.
    bool isReleased = newtonMetres < brakeTorque;
    brakeTorque = std::max(newtonMetres, 0.0f);
    if (isReleased) WakeBody();
}

void RoadWheel::SetSteerAngle(float degrees) {
    if (std::isfinite(degrees)) steerAngle = degrees;
}

void RoadWheel::WakeBody() {
    Handle<RigidBody> body = GetAbove<RigidBody>();
    if (body) body->Wake();
}

void RoadWheel::WorldPose(Vector3& position, Quaternion& rotation) const {
    const engine::Transform& transform = Transform();
    // The object marks the fully pressed spring, so the wheel hangs springLength below it.
    position = transform.Position() - transform.Up() * springLength;
    Quaternion steered = Quaternion::AngleAxis(steerAngle, Vector3::Up());
    rotation = transform.Rotation() * steered * Quaternion::AngleAxis(ToDegrees(turnAngle), Vector3::Right());
}

} // namespace engine
