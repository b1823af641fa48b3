#pragma once

#include "engine/physics/RigidBody.h"
#include "engine/physics/world/Bullet.h"
#include "engine/physics/world/ColliderState.h"

namespace engine {

class BulletWorld;

// What the world keeps of a body: its shapes, its true pose, and the forces that wait for the next step.
class BodyState {
public:
    BodyState(RigidBody& body, BulletWorld& world, std::uint64_t number);
    ~BodyState();
    BodyState(const BodyState&) = delete;

    // Solid parts of the compound; triggers follow on their own.
    void AddSolid(ColliderState& collider);
    void RemoveSolid(ColliderState& collider);
    void MoveSolid(ColliderState& collider);
    void UpdateLayers(bool force = false);
    void UpdateMass();
    void SetKinematic(bool kinematic);

    // Takes over what others wrote to the object's transform.
    void ReadObject();
    void Jump(const Pose& newPose);
    // Lets the object be seen at a pose; this never counts as a write.
    void Show(const Pose& newPose);
    void ShowBlend(float t); // between the last two steps
    void ShowTrue();
    void IgnoreObject(); // its transform moved with a blend above

    void BeginStep(float seconds); // forces become speed
    void GiveSpeed();              // to Bullet
    void EndStep();                // takes over what Bullet made of it

    bool IsAsleep() const { return !bullet.isActive(); }
    void Wake();
    // Points count from the centre of mass, in world axes.
    Vector3 VelocityFromCentre(const Vector3& point) const;
    void AddImpulseFromCentre(const Vector3& impulse, const Vector3& point);
    // The speed that the point gains for each N·s along the way.
    float YieldingFromCentre(const Vector3& way, const Vector3& point) const;
    float Turnability(const Vector3& axis) const; // radians per second for each N·m·s about it
    Vector3 NextSpin(float seconds) const;        // with the torques given so far
    float Thickness() const { return thickness; } // of the thinnest side, metres
    Vector3 WorldCentre() const { return pose.ToWorld(centre); }

    RigidBody& body;
    const std::uint64_t number; // order of creation
    int depth = 0;              // objects above its own
    btCompoundShape compound;
    btRigidBody bullet;
    std::vector<ColliderState*> colliders; // triggers too

    Pose pose;       // of the object, as of the last step or write
    Pose previous;   // one step earlier
    Vector3 centre;  // of mass, on the object
    Vector3 inertia; // about the object's axes
    Vector3 force;
    Vector3 torque;
    std::optional<Vector3> targetPosition;
    std::optional<Quaternion> targetRotation;
    Vector3 velocityBefore; // as the solver found it
    bool isMassStale = true;

private:
    void ComputeMass();
    void MoveCentre(const Vector3& newCentre);
    void PlaceBullet();
    void FollowTarget(float seconds);
    void Accelerate(float seconds);
    void UpdateBounds();
    void KeepMoving();

    BulletWorld& world;
    MassProperties computed;
    bool areSolidsStale = true;
    Vector3 turnability; // the inverse of the inertia; 0 about a frozen axis
    float thickness = 0;
    Pose shown; // as read back from the transform
    std::uint32_t seenVersion = 0;
    bool wasAwake = false;
    bool wasCarried = false; // by a target, in the last step
    bool isBlended = false;
    int stepsAtPlace = 0; // since it was last put somewhere
};

} // namespace engine
