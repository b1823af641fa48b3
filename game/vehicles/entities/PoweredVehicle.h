#pragma once

#include "engine/physics/RigidBody.h"

namespace Lotmark {

// A vehicle with an engine. It needs a rigid body on its object.
class PoweredVehicle : public engine::Component {
    DESCRIBED(PoweredVehicle)

public:
    // Metres per second, as of the last physics step.
    float Velocity() const { return velocity; }
    float DrivingDirection() const { return drivingDirection; } // along its nose: negative while it reverses

    void OnCreated() override { body = Get<engine::RigidBody>(); }
    void OnPhysicsStep() override;

private:
    engine::Handle<engine::RigidBody> body;
    float velocity = 0;
    float drivingDirection = 0;
};

} // namespace Lotmark
