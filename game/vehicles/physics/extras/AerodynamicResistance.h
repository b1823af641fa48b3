#pragma once

#include "engine/physics/RigidBody.h"

namespace Kordyn {

class CarDynamics;

// The drag of the air on the car on its object.
class AerodynamicResistance : public engine::Component {
    DESCRIBED(AerodynamicResistance)

public:
    float Cx = 0.3f;
    float Area = 1.858f; // m² seen from the front
    float dragForce = 0; // N of the last step

    void OnStarted() override;
    void OnPhysicsStep() override;

private:
    engine::Handle<engine::RigidBody> body;
    engine::Handle<CarDynamics> cardynamics;
};

} // namespace Kordyn
