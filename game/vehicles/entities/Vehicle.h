#pragma once

#include "engine/physics/RigidBody.h"

namespace Lotmark {

// A body that is driven or towed. It tells what it hits and enters, and can be frozen where it is.
class Vehicle : public engine::Component {
    DESCRIBED(Vehicle)

public:
    engine::Box vehicleBounds; // seen from the car; a trailer's as it stands behind its cab

    engine::Event<const engine::Contact&> VehicleCollision;
    // The part that it happened to, and the trigger's object.
    engine::Event<engine::Handle<Vehicle>, engine::Handle<engine::SceneObject>> VehicleTriggerEnter;
    engine::Event<engine::Handle<Vehicle>, engine::Handle<engine::SceneObject>> VehicleTriggerExit;

    const engine::Handle<engine::RigidBody>& Body() const { return body; } // may be none
    const engine::Vector3& Pivot() const { return pivot; }                 // its height above its parent

    virtual void CalculateBounds(); // from its meshes, unturned, in the world
    virtual void LockPhysics();
    virtual void UnlockPhysics();

    // These three raise the events.
    virtual void OnVehicleCollision(const engine::Contact& contact);
    virtual void OnVehicleTriggerEnter(engine::Handle<Vehicle> vehicle,
                                       engine::Handle<engine::SceneObject> trigger);
    virtual void OnVehicleTriggerExit(engine::Handle<Vehicle> vehicle,
                                      engine::Handle<engine::SceneObject> trigger);

    void OnCreated() override;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    engine::Handle<engine::RigidBody> body;
    engine::Vector3 pivot;
    int ignoreCollisionLayer = -1;
};

} // namespace Lotmark
