#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class BodyState;

enum class CollisionDetection {
    Discrete,
    Continuous, // does not fly through thin things at high speed
};

// Makes its object, with the colliders on and below it, one body that moves by forces. Numbers that are not
// finite are refused: the old value stays and one error is logged.
class RigidBody final : public Component {
    DESCRIBED(RigidBody)

public:
    RigidBody();
    ~RigidBody() override;

    float Mass() const { return mass; }
    void SetMass(float kilograms);
    // The share of the speed that is lost per second.
    float Drag() const { return drag; }
    void SetDrag(float share);
    float AngularDrag() const { return angularDrag; }
    void SetAngularDrag(float share);

    void SetUsesGravity(bool uses);
    // A kinematic body ignores forces; it goes where it is put and pushes what it meets.
    bool IsKinematic() const { return isKinematic; }
    void SetKinematic(bool kinematic);
    // Without collisions the body leaves contacts and queries but still moves.
    bool HasCollisions() const { return hasCollisions; }
    void SetCollisions(bool on);
    CollisionDetection Detection() const { return detection; }
    void SetDetection(CollisionDetection newDetection);
    // Between two steps the object is shown at a blend of both.
    bool IsInterpolated() const { return isInterpolated; }
    void SetInterpolated(bool interpolated);

    // In the object's space. Computed from the solid colliders until it is set.
    Vector3 CentreOfMass() const;
    void SetCentreOfMass(const Vector3& centre);
    void ResetCentreOfMass();
    Vector3 WorldCentreOfMass() const;
    // About the object's axes in kg·m². Computed from colliders and mass until it is set.
    Vector3 InertiaTensor() const;
    void SetInertiaTensor(const Vector3& tensor);
    void ResetInertiaTensor();

    Vector3 Velocity() const; // of the centre of mass, m/s
    void SetVelocity(const Vector3& newVelocity);
    Vector3 AngularVelocity() const; // radians per second about the world's axes
    void SetAngularVelocity(const Vector3& newVelocity);
    Vector3 VelocityAt(const Vector3& worldPoint) const;
    void SetMaxAngularSpeed(float radiansPerSecond);
    // No turning about the object's own z axis.
    void SetFreezesRoll(bool freezes);

    // World axes; they act in the next step and wake the body.
    void AddForce(const Vector3& newtons);
    void AddForceAt(const Vector3& newtons, const Vector3& worldPoint);
    void AddTorque(const Vector3& newtonMetres);
    void AddLocalTorque(const Vector3& newtonMetres); // about the object's axes
    void AddImpulse(const Vector3& newtonSeconds);    // acts at once
    void AddVelocity(const Vector3& change);          // whatever the mass

    // The true pose of the object, also while a blend is shown.
    Vector3 Position() const;
    Quaternion Rotation() const;
    void SetPosition(const Vector3& position); // jumps there and keeps its velocity
    void SetRotation(const Quaternion& rotation);
    // Goes there during the next step; a kinematic body pushes what it meets on the way.
    void MoveTo(const Vector3& position);
    void RotateTo(const Quaternion& rotation);

    void Sleep();
    void Wake();
    bool IsAsleep() const;
    // Half the squared speed below which it may fall asleep.
    float SleepThreshold() const;
    void SetSleepThreshold(float threshold);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class PhysicsWorld;
    friend class BodyState;
    friend void LogRefusal(const RigidBody& body, const char* what);

    void MassChanged();
    void LimitTurning(); // to what the settings allow

    float mass = 1;
    float drag = 0;
    float angularDrag = 0.05f;
    bool usesGravity = true;
    bool isKinematic = false;
    bool hasCollisions = true;
    CollisionDetection detection = CollisionDetection::Discrete;
    bool isInterpolated = false;
    bool freezesRoll = false;
    std::optional<Vector3> centreOfMass;
    std::optional<Vector3> inertiaTensor;
    std::optional<float> sleepThreshold;
    float maxAngularSpeed = std::numeric_limits<float>::infinity();
    Vector3 velocity;
    Vector3 angularVelocity;
    mutable bool wasRefused = false;  // a number that is none was logged
    std::unique_ptr<BodyState> state; // while it is in the world
};

} // namespace engine
