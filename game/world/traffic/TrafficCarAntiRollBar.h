#pragma once

#include "engine/physics/RoadWheel.h"

namespace TrafficSystem {

// Keeps a traffic car level by pushing both sides of each axle towards the same travel.
class TrafficCarAntiRollBar : public engine::Component {
    DESCRIBED(TrafficCarAntiRollBar)

public:
    engine::Handle<engine::RoadWheel> frontLeft, frontRight, backLeft, backRight;
    float antiRoll = 5000; // newtons, when one spring is fully pressed and the other fully out

    void OnCreated() override { body = Get<engine::RigidBody>(); }
    void OnPhysicsStep() override;

private:
    void Level(const engine::RoadWheel& left, const engine::RoadWheel& right);

    engine::Handle<engine::RigidBody> body;
};

} // namespace TrafficSystem
