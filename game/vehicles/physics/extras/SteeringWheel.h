#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {

class CarController;

// Turns its object, the steering wheel in the cabin, as the car steers.
class SteeringWheel : public engine::Component {
    DESCRIBED(SteeringWheel)

public:
    float maxSteeringAngle = 270;                // degrees at full lock
    bool rotateAroundY = false;                  // else about z
    engine::Handle<CarController> carController; // told by CarDynamics

    void OnStarted() override { restAngles = Transform().LocalAngles(); }
    void OnFrame() override;

private:
    engine::Vector3 restAngles;
};

} // namespace Kordyn
