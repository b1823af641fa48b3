#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Multiplayer {

// Rolls and steers the wheels of a vehicle that has no physics of its own, by how its object moves. They are
// the objects below it whose names end in "_Wheel"; those that begin with "F" steer.
class RemoteWheels final : public engine::Component {
    DESCRIBED(RemoteWheels)

public:
    static constexpr float mostSteering = 50; // degrees

    engine::Handle<engine::Transform> leaning; // the model of a motorbike

    float SteeringAngle() const { return lastWheelAngle; } // degrees, to the right
    float RolledAngle() const { return rolled; }           // degrees, forward
    float MovedDistanceToWheelAngle(float metres) const;

    void OnStarted() override;
    void OnFrame() override;

private:
    struct Wheel {
        engine::Handle<engine::Transform> model;
        engine::Quaternion rest;
        bool steers = false;
    };

    void Steer(const engine::Vector3& frontWay, bool isForward);
    void Lean(const engine::Vector3& way);

    std::vector<Wheel> wheels;
    float wheelRadius = 0.3f;  // metres
    engine::Vector3 frontAxle; // seen from its object
    engine::Vector3 lastPosition, lastFrontAxle, lastForward;
    float rolled = 0;
    float lastWheelAngle = 0;
    float lean = 0; // degrees
};

} // namespace Lotmark::Multiplayer
