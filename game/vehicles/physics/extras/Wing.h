#pragma once

#include "engine/physics/RigidBody.h"

namespace Kordyn {

class CarDynamics;

// An aerofoil on a child of the car: it presses the car down there, and brakes it.
class Wing : public engine::Component {
    DESCRIBED(Wing)

public:
    float dragCoefficient = 0.05f;
    int angleOfAttack = 1; // how many times its drag it presses down with
    float area = 1;        // m²
    float downForce = 0;   // N, as last applied
    float dragForce = 0;

    void OnStarted() override;
    void OnPhysicsStep() override;

private:
    engine::Handle<engine::RigidBody> body;
    engine::Handle<CarDynamics> cardynamics;
};

} // namespace Kordyn
